import type { Plugin } from 'postcss'

/** 750rpx span the window, and the root font size is a twentieth of its width. */
const OWN = { length: /([\d.]+)rpx/g, perRem: 37.5 }

/** The control kit is drawn for a window of 375 px and grows with the page like everything else. */
const KIT = { length: /([\d.]+)px/g, perRem: 18.75 }

export function rpx(): Plugin {
  return {
    postcssPlugin: 'rpx',
    Declaration(declaration) {
      const { length, perRem } = declaration.source?.input.file?.includes('/node_modules/vant/') ? KIT : OWN
      declaration.value = declaration.value.replace(length, (_, number) => `${+(number / perRem).toFixed(5)}rem`)
    },
  }
}
