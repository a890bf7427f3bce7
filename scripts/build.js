// npm run build: the static files for a web server, in dist/.
import { build, installPackages } from './setup.js'

installPackages()
build(process.argv.slice(2).join(' '))
