import type { Plugin } from 'vite'

/**
 * An enum without the way back from its numbers to their names, which would come with every page and which nobody asks
 * for. `Power[1]` gives nothing, in development as in a build.
 */
export function enums(): Plugin {
  return {
    name: 'enums',
    transform(code, id) {
      if (!/\/src\/.*\.(ts|vue)/.test(id)) return
      return { code: code.replace(/(\w+)\[\1\["(\w+)"\] = (-?\d+)\] = "\2"/g, '$1["$2"] = $3'), map: null }
    },
  }
}
