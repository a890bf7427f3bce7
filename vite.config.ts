import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { chunkOf } from './build/chunks'
import { componentTypes } from './build/component-types'
import { controls, controlTexts } from './build/controls'
import { headers } from './build/headers'
import { icons } from './build/icons'
import { lateCode } from './build/late-code'
import { FOLDER, pages } from './build/pages'
import { styles } from './build/styles'
import { rpx } from './build/rpx'
import { startScript } from './build/start-script'
import { SUPPORTED, TARGET } from './build/target'
import { texts } from './build/texts'
import { standIns } from './standins/plugin'

export default defineConfig({
  // Relative, so that the build works from any folder of any server.
  base: './',
  plugins: [
    startScript(),
    icons(),
    vue({ features: { optionsAPI: false } }),
    components({
      // A component's file is its tag, whatever folder it stands in.
      globs: ['src/components/*/*.vue', '!src/components/*/*.demo.vue'],
      resolvers: [controls()],
      dts: false,
    }),
    controlTexts(),
    componentTypes(),
    texts(),
    lateCode(),
    pages(),
    styles(),
    headers(),
    standIns(),
  ],
  resolve: { alias: { '@': `${import.meta.dirname}/src` } },
  css: { postcss: { plugins: [rpx()] } },
  // Any package that is missing here is found when a page first needs it, and all open pages are then reloaded.
  optimizeDeps: { exclude: ['vant'], include: ['vue', 'dayjs', 'fflate', 'dompurify', 'vant > @vant/use'] },
  server: { port: Number(process.env.PORT) || 5173, strictPort: true },
  build: {
    target: TARGET,
    minify: 'terser',
    terserOptions: { compress: { passes: 2 } },
    assetsInlineLimit: 0,
    // The document's head says what to fetch, also to Safari.
    modulePreload: { polyfill: false },
    rollupOptions: {
      output: {
        manualChunks: chunkOf,
        entryFileNames: `${FOLDER}/[name].js`,
        chunkFileNames: `${FOLDER}/[name].js`,
        assetFileNames: `${FOLDER}/[name][extname]`,
      },
    },
  },
  esbuild: { supported: SUPPORTED },
  test: {
    include: ['{src,standins,build}/**/*.test.ts'],
    environment: 'happy-dom',
    setupFiles: ['tests/unit-setup.ts'],
    reporters: ['dot'],
    // What the page logs after its test file has ended would otherwise fail the whole run.
    disableConsoleIntercept: true,
    // The control kit brings its styles along, which only Vite can read.
    server: { deps: { inline: ['vant'] } },
  },
})
