import type { TestProject } from 'vitest/node'
import { serveBuild } from '../../standins/serve'

declare module 'vitest' {
  export interface ProvidedContext {
    address: string
  }
}

/** One server with the production build for all browser tests. */
export default async function setup(project: TestProject) {
  const { address, server } = await serveBuild('dist')
  project.provide('address', address)
  return () => server.close()
}
