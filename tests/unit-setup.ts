// The globals that the start-up script gives every page.
import '@/start'

const { log } = console
const { setTimeout } = globalThis

// Every message to the phone app is logged by design; here that is only noise.
console.log = (...what: unknown[]) => {
  if (!String(what[0]).startsWith('app ')) log(...what)
}
Object.assign(globalThis, {
  // What a page still waits for when its test file ends must not run without its window.
  setTimeout: (run: () => void, time?: number) => setTimeout(() => 'document' in globalThis && run(), time),
})
