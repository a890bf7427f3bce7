// What a new machine lacks. Plain Node.js, because nothing is installed yet when this runs.
import { execSync, spawnSync } from 'node:child_process'
import { existsSync, readFileSync, statSync } from 'node:fs'
import { delimiter, join } from 'node:path'

// A command that failed has said why; where it was called from helps nobody.
process.on('uncaughtException', ({ message }) => {
  console.error(`\n${message}`)
  process.exit(1)
})

// Some later version of Vite will want its settings to name the ending of each file that they import. There are 650.
process.env.VITE_CONFIG_NATIVE_IGNORE_WARNING = 'true'

/** For what the demo factory is to answer: no setting counts, neither from a file nor from the environment. */
export function withoutSettings() {
  // An empty one is none, and goes before the one in a file.
  const names = readFileSync('.env.example', 'utf8').match(/^VITE_\w+/gm)
  for (const name of names) process.env[name] = ''
}

/** Installs the packages, unless they are there and as new as the lock file. */
export function installPackages() {
  const installed = 'node_modules/.package-lock.json'
  if (existsSync(installed) && statSync(installed).mtimeMs >= statSync('package-lock.json').mtimeMs) return
  run('npm ci')
}

/** Chromium without its windows takes half the time, so it comes first. */
const BROWSERS = ['chromium-headless-shell', 'chromium', 'google-chrome']

/** Where macOS and Windows have one: it isn't on the PATH there. */
const PLACES = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  'C:/Program Files (x86)/Microsoft/Edge/Application/msedge.exe',
]

/** The Chromium of a setting or of this machine; without either, one is installed. Empty stands for Playwright's own. */
export function findChromium() {
  return process.env.CHROMIUM || findBrowser() || installChromium()
}

const findBrowser = () => [...BROWSERS.map(onPath), ...PLACES.filter(existsSync)].find(Boolean)

function installChromium() {
  try {
    if (isDebian()) return installDebians()
    // It is there at once the next time.
    run('npx playwright-core install --only-shell chromium')
    return ''
  } catch {
    throw new Error('The browser tests need Chromium: install it, or name it in the setting CHROMIUM.')
  }
}

/** Others, such as Ubuntu, have no package of this name. */
const isDebian = () => existsSync('/etc/os-release') && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'))

function installDebians() {
  const sudo = process.getuid?.() === 0 ? '' : 'sudo '
  run(`${sudo}apt-get update`)
  run(`${sudo}apt-get install -y --no-install-recommends ${BROWSERS[0]} fonts-noto-cjk`)
  return findBrowser()
}

function onPath(name) {
  return (process.env.PATH ?? '')
    .split(delimiter)
    .map((folder) => join(folder, name))
    .find(existsSync)
}

/** Runs a command in plain sight and throws when it fails. */
export function run(command, env = {}) {
  console.log(`\n> ${command}`)
  execSync(command, { stdio: 'inherit', env: { ...process.env, ...env } })
}

/** Builds the front end, also while another build or a server of the same folder is at work. */
export function build(options, env) {
  run(`npx vite build --bypass-lock ${options}`, env)
}

/** Runs a command in plain sight until the user stops it. */
export function runUntilStopped(command, args) {
  process.exitCode = spawnSync(command, args, { stdio: 'inherit' }).status ?? 0
}
