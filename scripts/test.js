// npm test: everything that must hold before a change is shared.
import { findChromium, installPackages, run } from './setup.js'

installPackages()
run('npx tsx build/component-types.ts')
run('npx vue-tsc --noEmit -p tsconfig.json')
run('npx vue-tsc --noEmit -p tsconfig.node.json')
run('npx eslint .')
run('npx prettier --check --log-level warn .')
run('npx vitest run')
run('npx vite build')
run('npx vitest run --config tests/browser/vitest.config.ts', { CHROMIUM: findChromium() })
