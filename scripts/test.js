// npm test: everything that must hold before a change is shared. With words, only the tests that have one in their path,
// or in the route of a page that they open.
import { readdirSync, readFileSync } from 'node:fs'
import { build, findChromium, installPackages, run, withoutSettings } from './setup.js'

/** `dist/` is for the owner's build, with his settings. */
const DIST = 'node_modules/.test'
const words = process.argv.slice(2)

/** A browser test with its helpers: they open pages, too. */
function codeOf(file) {
  const code = readFileSync(file, 'utf8')
  const helpers = [...code.matchAll(/from '\.(\/[\w-]+)'/g)].map(([, helper]) => codeOf(`tests/browser${helper}.ts`))
  return code + helpers.join('')
}

const isAbout = (file, word) =>
  file.includes(word) || (isInBrowser(file) && new RegExp(`/pages/[\\w/-]*${word}`).test(codeOf(file)))
const isInBrowser = (file) => file.startsWith('tests/browser/')

const tests = ['src', 'standins', 'build', 'tests']
  .flatMap((room) => readdirSync(room, { recursive: true }).map((file) => `${room}/${file.replaceAll('\\', '/')}`))
  .filter((file) => file.endsWith('.test.ts') && (!words.length || words.some((word) => isAbout(file, word))))
const inBrowser = tests.filter(isInBrowser)
const others = tests.filter((file) => !isInBrowser(file))
if (!tests.length) throw new Error(`No test has "${words.join('" or "')}" in its path, or opens such a page.`)
/** Without words Vitest finds them all by itself: Windows takes no command as long as their names. */
const named = (files) => (words.length ? files.join(' ') : '')

withoutSettings()
installPackages()
run('npx tsx build/component-types.ts')
run('npx vue-tsc --noEmit -p tsconfig.json')
run('npx vue-tsc --noEmit -p tsconfig.node.json')
run('npx eslint . --cache --cache-location node_modules/.cache/eslint')
if (!words.length) run('npx prettier --check --log-level warn .')
if (others.length) run(`npx vitest run ${named(others)}`)
if (inBrowser.length) {
  build(`--logLevel warn --outDir ${DIST}`)
  const env = { DIST, CHROMIUM: findChromium() }
  run(`npx vitest run --config tests/browser/vitest.config.ts ${named(inBrowser)}`, env)
}
