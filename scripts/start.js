// npm start: the front end with the demo factory and the phone stand-in.
import { installPackages, runUntilStopped } from './setup.js'

installPackages()
runUntilStopped(process.execPath, ['node_modules/vite/bin/vite.js', '--bypass-lock'])
