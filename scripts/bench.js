// npm run bench: what the production build costs a cheap phone on a slow network.
import { build, findChromium, installPackages, run, withoutSettings } from './setup.js'

withoutSettings()
installPackages()
build('--logLevel warn --outDir node_modules/.bench/plain')
build('--logLevel warn --outDir node_modules/.bench/gallery', { VITE_GALLERY: '1' })
run('npx tsx tests/bench.ts', { CHROMIUM: findChromium() })
