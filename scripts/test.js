// npm test: everything that must hold before a change is shared. With words, only the tests that have one in their path.
import { readdirSync } from 'node:fs'
import { findChromium, installPackages, run } from './setup.js'

const words = process.argv.slice(2)
const tests = ['src', 'standins', 'build', 'tests']
  .flatMap((room) => readdirSync(room, { recursive: true }).map((file) => `${room}/${file}`))
  .filter((file) => file.endsWith('.test.ts') && (!words.length || words.some((word) => file.includes(word))))
const inBrowser = tests.filter((file) => file.startsWith('tests/browser/'))
if (!tests.length) throw new Error(`No test has "${words.join('" or "')}" in its path.`)

installPackages()
run('npx tsx build/component-types.ts')
run('npx vue-tsc --noEmit -p tsconfig.json')
run('npx vue-tsc --noEmit -p tsconfig.node.json')
run('npx eslint . --cache --cache-location node_modules/.cache/eslint')
if (!words.length) run('npx prettier --check --log-level warn .')
if (tests.length > inBrowser.length) run(`npx vitest run ${words.join(' ')}`)
if (inBrowser.length) {
  run('npx vite build --logLevel warn')
  run(`npx vitest run --config tests/browser/vitest.config.ts ${words.join(' ')}`, { CHROMIUM: findChromium() })
}
