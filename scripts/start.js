// npm start: the front end with the demo factory and the phone stand-in. Vite takes the words behind it, such as --host.
import { installPackages, runUntilStopped } from './setup.js'

installPackages()
runUntilStopped(process.execPath, ['node_modules/vite/bin/vite.js', '--bypass-lock', ...process.argv.slice(2)])
