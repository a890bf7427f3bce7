import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import type { Plugin } from 'vite'

const FOLDER = 'src/icons'
const STYLES = '/icons.css'
const KIT_ICONS = '/vant/es/icon/index.css'

/**
 * The control kit brings its icons as a font of 30 KB, which every first screen would pay for. This puts the
 * drawings of `src/icons` in its place: an icon is available under its file's name.
 */
export function icons(): Plugin {
  return {
    name: 'icons',
    enforce: 'pre',
    resolveId(source, importer) {
      if (source.endsWith('index.css') && join(dirname(importer ?? ''), source).endsWith(KIT_ICONS)) return STYLES
    },
    load(id) {
      if (id !== STYLES) return
      const rules = readdirSync(FOLDER).map((file) => {
        this.addWatchFile(`${FOLDER}/${file}`)
        return `.van-icon-${file.replace('.svg', '')}{--icon:url("${dataAddress(`${FOLDER}/${file}`)}")}`
      })
      return [
        // Level with the middle of the text beside it.
        '.van-icon{position:relative;display:inline-block;font-size:inherit;line-height:1;vertical-align:-.15em}',
        // In the middle of its place, which some controls make larger than the drawing.
        '.van-icon::before{content:"";display:block;width:100%;min-width:1em;height:100%;min-height:1em;' +
          'background:currentColor;-webkit-mask:var(--icon) center/1em no-repeat;mask:var(--icon) center/1em no-repeat}',
        '.van-icon__image{display:block;width:1em;height:1em;object-fit:contain}',
        '.van-icon--image::before{display:none}',
        ...rules,
      ].join('\n')
    },
    /** A new drawing is there at once, too. */
    hotUpdate({ type, file, modules }) {
      const styles = this.environment.moduleGraph.getModuleById(STYLES)
      if (type === 'create' && file.includes(`/${FOLDER}/`) && styles) return [...modules, styles]
    },
  }
}

function dataAddress(file: string) {
  const svg = readFileSync(file, 'utf8').trim().replace(/"/g, "'")
  return `data:image/svg+xml,${svg.replace(/[%#<>]/g, encodeURIComponent)}`
}
