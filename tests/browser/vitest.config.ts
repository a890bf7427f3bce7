import { defineConfig } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'

/** One opens more than two hundred pages, the other goes through all areas: started last, they keep the run waiting. */
const LONGEST = /\/(pages|factory-week)\.test\.ts$/

class LongestFirst extends BaseSequencer {
  async sort(files: TestSpecification[]) {
    const sorted = await super.sort(files)
    return [...sorted].sort((a, b) => Number(LONGEST.test(b.moduleId)) - Number(LONGEST.test(a.moduleId)))
  }
}

export default defineConfig({
  test: {
    include: ['tests/browser/**/*.test.ts'],
    reporters: ['dot'],
    testTimeout: 120_000,
    hookTimeout: 120_000,
    expect: { poll: { timeout: 20_000 } },
    maxWorkers: 4,
    sequence: { sequencer: LongestFirst },
  },
})
