import type { Plugin } from 'postcss'

/** 750rpx span the window, and the root font size is a twentieth of its width. */
export function rpx(): Plugin {
  return {
    postcssPlugin: 'rpx',
    Declaration(declaration) {
      if (declaration.value.includes('rpx')) {
        declaration.value = declaration.value.replace(
          /([\d.]+)rpx/g,
          (_, length) => `${+(length / 37.5).toFixed(5)}rem`,
        )
      }
    },
  }
}
