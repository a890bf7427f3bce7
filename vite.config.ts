import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { chunks } from './build/chunks'
import { componentTypes } from './build/component-types'
import { controls, controlTexts } from './build/controls'
import { headers } from './build/headers'
import { icons } from './build/icons'
import { lateCode } from './build/late-code'
import { FOLDER, pages } from './build/pages'
import { styles } from './build/styles'
import { rpx } from './build/rpx'
import { startScript } from './build/start-script'
import { TARGET } from './build/target'
import { texts } from './build/texts'
import { standIns } from './standins/plugin'

const NO_STORAGE = '--no-experimental-webstorage'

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
    chunks(),
    styles(),
    headers(),
    standIns(),
  ],
  // Dayjs as a module: its other form costs every file that uses it a few words, and the page one file more.
  resolve: { alias: { '@': `${import.meta.dirname}/src`, dayjs: 'dayjs/esm' } },
  css: { postcss: { plugins: [rpx()] } },
  // Any package that is missing here is found when a page first needs it, and all open pages are then reloaded.
  optimizeDeps: { exclude: ['vant'], include: ['vue', 'dayjs', 'fflate', 'dompurify', 'vant > @vant/use'] },
  server: { port: Number(process.env.PORT) || 5173, strictPort: true },
  build: {
    target: TARGET,
    // The default shortens more, and would have to be watched for what the oldest web views don't read.
    cssMinify: 'esbuild',
    assetsInlineLimit: 0,
    // The document's head says what to fetch, also to Safari.
    modulePreload: { polyfill: false },
    rolldownOptions: {
      // No field of a class hides a setter, and to define a component does nothing: those that nobody shows are left out.
      transform: { assumptions: { setPublicClassFields: true } },
      treeshake: { manualPureFunctions: ['defineComponent'] },
      // Else it tells after each build which of our plugins took how long.
      checks: { bundlerTimings: false },
      output: {
        entryFileNames: `${FOLDER}/[name].js`,
        chunkFileNames: `${FOLDER}/[name].js`,
        assetFileNames: `${FOLDER}/[name][extname]`,
      },
    },
  },
  test: {
    include: ['{src,standins,build}/**/*.test.ts'],
    environment: 'happy-dom',
    setupFiles: ['tests/unit-setup.ts'],
    // Newer versions of Node.js have one of their own, which would take the place of the page's.
    execArgv: process.allowedNodeEnvironmentFlags.has(NO_STORAGE) ? [NO_STORAGE] : [],
    reporters: ['dot'],
    // On a busy machine some take more than the usual five seconds.
    testTimeout: 30_000,
    hookTimeout: 30_000,
    // What the page logs after its test file has ended would otherwise fail the whole run.
    disableConsoleIntercept: true,
    // The control kit brings its styles along, which only Vite can read.
    server: { deps: { inline: ['vant'] } },
  },
})
