/** Pictures on their way out: phone cameras make them far larger than a page can show. */
export interface CompressOptions {
  /** The most that the result may have. */
  pixels?: number
  /** From 0 to 1. */
  quality?: number
  /** "jpg", "png" or "webp". */
  type?: string
  /** A fixed size in place of the picture's own. */
  width?: number
  height?: number
}

/** The picture at this address encoded anew, as a data address. */
export async function compressImage(source: string, options: CompressOptions = {}): Promise<string> {
  if (!source) throw new Error('图片路径不能为空')
  const type = (options.type || 'jpg').replace('jpg', 'jpeg')
  const picture = await load(source)
  const size = fittingSize(picture.naturalWidth, picture.naturalHeight, options.pixels)
  const canvas = document.createElement('canvas')
  canvas.width = options.width || size.width
  canvas.height = options.height || size.height

  const pen = canvas.getContext('2d')!
  if (type === 'jpeg') {
    // What is transparent would turn black.
    pen.fillStyle = '#fff'
    pen.fillRect(0, 0, canvas.width, canvas.height)
  }
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const data = canvas.toDataURL(`image/${type}`, options.quality || 0.8)
  // All that comes from a canvas without area.
  if (data === 'data:,') throw new Error('The picture is empty')
  return data
}

/** The largest size of the same proportions within a number of pixels. */
export function fittingSize(width: number, height: number, pixels = 0) {
  const shrink = Math.sqrt((width * height) / (pixels || 2_000_000))
  return shrink > 1 ? { width: Math.floor(width / shrink), height: Math.floor(height / shrink) } : { width, height }
}

function load(source: string): Promise<HTMLImageElement> {
  return new Promise((done, fail) => {
    const picture = new Image()
    picture.onload = () => done(picture)
    picture.onerror = () => fail(new Error('The picture can’t be read'))
    picture.src = source
  })
}
