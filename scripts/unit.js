// npm run unit WORD: the unit tests with this word in their path, and again at each change.
import { installPackages, runUntilStopped, withoutSettings } from './setup.js'

withoutSettings()
installPackages()
runUntilStopped(process.execPath, ['node_modules/vitest/vitest.mjs', ...process.argv.slice(2)])
