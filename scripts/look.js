// npm run look WORD …: pictures of the pages whose route has one of the words: filled, empty, failed and with large text, in both languages.
import { build, findChromium, installPackages, run, withoutSettings } from './setup.js'

const words = process.argv.slice(2)
if (!words.length) throw new Error('Which pages? Give a part of their route, such as "npm run look worklist".')

withoutSettings()
installPackages()
build('--logLevel warn --outDir node_modules/.look')
run(`npx tsx tests/look.ts ${words.join(' ')}`, { CHROMIUM: findChromium() })
