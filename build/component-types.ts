/*
 * Turns file names into types: the folders of components and of the control kit are read, and the
 * whole declaration text is built anew on each run. Vite's hooks and the direct command share one
 * writer, so no state is kept between runs.
 */
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/**
 * Relative to the working directory, so this has to run from the project's root.
 */
const COMPONENTS = 'src/components'
const KIT = 'node_modules/vant/es'
const FILE = 'src/components.d.ts'

/** Tells the type check which tags there are, at every start of a server, a build or a test. */
export function componentTypes(): Plugin {
  return {
    name: 'component-types',
    configResolved: writeComponentTypes,
    configureServer({ watcher }) {
      watcher.on('add', writeComponentTypes).on('unlink', writeComponentTypes)
    },
  }
}

function writeComponentTypes() {
  const text = `// Written by build/component-types.ts: every tag that templates know without an import.
declare module 'vue' {
  export interface GlobalComponents {
${[...ownTags(), ...kitTags()].join('\n')}
  }
}
export {}
`
  // An equal text isn't written again: when the watcher reports the new declaration file itself,
  // the second run ends here.
  if (!existsSync(FILE) || readFileSync(FILE, 'utf8') !== text) writeFileSync(FILE, text)
}

function ownTags() {
  const files = readdirSync(COMPONENTS, { recursive: true, encoding: 'utf8' })
  // Sorted after the slashes are made alike, so that the order of reading doesn't change the text.
  return files
    .map((file) => file.replaceAll('\\', '/'))
    .sort()
    .filter((file) => /(?<!\.demo)\.vue$/.test(file))
    .map((file) => `    ${pascal(/([\w-]+)\.vue$/.exec(file)![1]!)}: typeof import('./components/${file}')['default']`)
}

function kitTags() {
  return readdirSync(KIT).flatMap((folder) => {
    const types = `${KIT}/${folder}/index.d.ts`
    const name = pascal(folder)
    // `action-bar` counts only if its types declare `ActionBar`; it then becomes `VanActionBar`.
    const isControl = existsSync(types) && readFileSync(types, 'utf8').includes(`export declare const ${name}:`)
    return isControl ? `    Van${name}: typeof import('vant/es/${folder}')['${name}']` : []
  })
}

/**
 * Capitals inside stay: `dromix-bottom` gives `DromixBottom`, `phoneScanning` gives
 * `PhoneScanning`.
 */
function pascal(name: string) {
  return name.replace(/(?:^|-)(\w)/g, (_, letter) => letter.toUpperCase())
}

// As a command of its own, before a type check.
if (process.argv[1]?.endsWith('component-types.ts')) writeComponentTypes()
