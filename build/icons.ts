import { readdirSync, readFileSync } from 'node:fs'
import { basename, resolve } from 'node:path'
import type { Plugin } from 'vite'

const FOLDER = 'src/icons'
/** The width and height of each drawing. */
const SIZE = 24
/** From one drawing to the next, in their widths: in a wider place than its own, no other may show. */
const STEP = 4

/** The kit's own sheet, in whose place ours is loaded. */
const isSheet = (id: string | null) => !!id?.endsWith('/vant/es/icon/index.css')

/**
 * The control kit brings its icons as a font of 30 KB, which every first screen would pay for. This puts the
 * drawings of `src/icons` in its place: an icon is available under its file's name.
 */
export function icons(): Plugin {
  return {
    name: 'icons',
    enforce: 'pre',
    load(id) {
      if (!isSheet(id)) return
      const files = readdirSync(FOLDER).map((file) => `${FOLDER}/${file}`)
      for (const file of files) this.addWatchFile(resolve(file))
      const drawing = `var(--sheet) calc(50% + var(--at)) 50%/${files.length * STEP}em 1em no-repeat`
      return [
        // Level with the middle of the text beside it.
        '.van-icon{position:relative;display:inline-block;font-size:inherit;line-height:1;vertical-align:-.15em}',
        // In the middle of its place, which some controls make larger than the drawing.
        '.van-icon::before{content:"";display:block;width:100%;min-width:1em;height:100%;min-height:1em;' +
          `--sheet:url("${dataAddress(sheetOf(files))}");` +
          `background:currentColor;-webkit-mask:${drawing};mask:${drawing}}`,
        '.van-icon__image{display:block;width:1em;height:1em;object-fit:contain}',
        '.van-icon--image::before{display:none}',
        ...files.map(
          (file, at) => `.van-icon-${basename(file, '.svg')}{--at:${(files.length / 2 - at - 0.5) * STEP}em}`,
        ),
      ].join('\n')
    },
    /** A new drawing is there at once, too. */
    hotUpdate({ type, file, modules }) {
      if (type !== 'create' || !file.includes(`/${FOLDER}/`)) return
      const known = [...this.environment.moduleGraph.idToModuleMap.values()]
      return [...modules, ...known.filter(({ id }) => isSheet(id))]
    },
  }
}

/** All drawings in a row. A browser reads each picture as a document of its own, and a slow phone notices ten of them. */
function sheetOf(files: string[]) {
  const drawings = files.map((file, at) => {
    const place = `x="${((at + 0.5) * STEP - 0.5) * SIZE}" width="${SIZE}" height="${SIZE}"`
    const [, head, drawing] = /<svg([^>]*)>([^]*)<\/svg>/.exec(readFileSync(file, 'utf8'))!
    return `<svg ${place}${head!.replace(/\s(xmlns|x|y|width|height)=("[^"]*"|'[^']*')/g, '')}>${drawing}</svg>`
  })
  const size = `0 0 ${files.length * STEP * SIZE} ${SIZE}`
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${size}">${drawings.join('')}</svg>`
}

const dataAddress = (svg: string) =>
  `data:image/svg+xml,${svg.replace(/"/g, "'").replace(/[%#<>]/g, encodeURIComponent)}`
