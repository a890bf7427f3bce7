/**
 * Draws a white number on a coloured square and resolves with it as a JPEG file. The shared count
 * rises with each call and also sets the hue: 67 first, then 134.
 */
let count = 0

/** A numbered picture, for whoever has none at hand. */
export function samplePicture(): Promise<File> {
  const canvas = Object.assign(document.createElement('canvas'), { width: 600, height: 600 })
  const pen = canvas.getContext('2d')!
  pen.fillStyle = `hsl(${++count * 67} 55% 60%)`
  pen.fillRect(0, 0, 600, 600)
  pen.fillStyle = 'white'
  pen.font = '300px sans-serif'
  pen.textAlign = 'center'
  pen.fillText(`${count}`, 300, 400)
  return new Promise((resolve) =>
    canvas.toBlob(
      (picture) => resolve(new File([picture!], `sample-${count}.jpg`, { type: 'image/jpeg' })),
      'image/jpeg',
    ),
  )
}
