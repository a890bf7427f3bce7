import type { ComponentResolver } from 'unplugin-vue-components'
import type { Plugin } from 'vite'

/**
 * Finds the control kit's `<van-button>` in the button's own folder, with its styles. By way of the kit's list of all
 * controls, each page would bring what every other one shows.
 */
export function controls(): ComponentResolver {
  return {
    type: 'component',
    resolve(tag) {
      if (!/^Van[A-Z]/.test(tag)) return
      const name = tag.slice(3)
      const folder = `vant/es/${name.replace(/\B[A-Z]/g, '-$&').toLowerCase()}`
      return { name, from: folder, sideEffects: `${folder}/style/index` }
    },
  }
}

/** The control kit speaks of coupons and addresses at every start. The few words that are used stand in `core/translation`. */
export function controlTexts(): Plugin {
  return {
    name: 'control-texts',
    enforce: 'pre',
    resolveId: (source, importer) =>
      source === './lang/zh-CN.mjs' && importer?.includes('/vant/es/locale/index') ? NO_TEXTS : undefined,
    load: (id) => (id === NO_TEXTS ? 'export default {}' : undefined),
  }
}

const NO_TEXTS = '\0control-texts'
