import type { ComponentResolver } from 'unplugin-vue-components'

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
