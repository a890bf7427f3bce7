const { log } = console
const { setTimeout } = globalThis

Object.assign(console, {
  // Every message to the phone app is logged by design; here that is only noise.
  log: (...what: unknown[]) => String(what[0]).startsWith('app ') || log(...what),
})
Object.assign(globalThis, {
  // What a page still waits for when its test file ends must not run without its window.
  setTimeout: (run: () => void, time?: number) => setTimeout(() => 'document' in globalThis && run(), time),
})

// The globals that the start-up script gives every page.
await import('@/start')

export {}
