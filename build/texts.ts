import type { Plugin } from 'vite'
import en from '../src/locales/en'
import zh from '../src/locales/zh-Hans'

const isKey = (text: string): text is keyof typeof zh => Object.hasOwn(zh, text)

/**
 * Gives every file of code the texts whose keys it names, in both languages. Keys must stand in the code as they are:
 * one that is put together while the page runs would find no text.
 */
export function texts(): Plugin {
  return {
    name: 'texts',
    enforce: 'post',
    transform(code, id) {
      if (!/\/src\/(?!locales\/).*\.(vue|ts)($|\?)/.test(id)) return
      const isBuiltUp = /\bt\)?\(`[^`]*\$\{/.test(code) && !id.endsWith('.test.ts')
      if (isBuiltUp) this.error('List the keys: texts travel with the code that names them.')
      const named = [...code.matchAll(/["'`]([\w-]+\.[^"'`\n]+)(?=["'`])/g)].map(([, text]) => text!)
      const pairs = [...new Set(named)].filter(isKey).map((key) => [key, [zh[key], en[key]]])
      if (!pairs.length) return
      // On the first line, so that all others keep their numbers.
      const texts = JSON.stringify(Object.fromEntries(pairs))
      return { code: `import{addTexts as $texts}from"@/core/texts";$texts(${texts});${code}`, map: null }
    },
  }
}
