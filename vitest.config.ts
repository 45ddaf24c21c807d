import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'
import { PATIENCE_MS } from './test/harness/patience.ts'

/** A fresh clone knows no durations, and begins with the largest files. The tours are short to read and long to walk. */
class ToursFirst extends BaseSequencer {
  async sort(files: TestSpecification[]) {
    const isTour = ({ moduleId }: TestSpecification) => moduleId.includes('/tour/')
    const bySize = await super.sort(files)
    return [...bySize.filter(isTour), ...bySize.filter(file => !isTour(file))]
  }
}

export default defineConfig({
  plugins: [vue({ template: { transformAssetUrls } }), quasar()],
  test: {
    silent: 'passed-only',
    // The replication asks for a figure of its progress and leaves the refusal unhandled when a test's server has closed.
    onUnhandledError: ({ name }) => name !== 'FetchError',
    // Only a failing test waits this long, or one on a busy machine.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: PATIENCE_MS } },
    sequence: { sequencer: ToursFirst },
    projects: [
      {
        extends: true,
        // The browser's package fails outside a page; these tests open databases in memory.
        resolve: { alias: { 'pouchdb-browser': 'pouchdb-core' } },
        test: {
          name: 'unit',
          include: ['src/**/*.test.ts', 'store-server/**/*.test.ts', 'desktop/**/*.test.ts'],
          environment: 'node',
          // A test's page has no address of its own from which to call the store server.
          environmentOptions: { happyDOM: { settings: { fetch: { disableSameOriginPolicy: true } } } },
          setupFiles: ['test/harness/setup/everyTest.ts'],
          // Every test makes its own services, so files can share a worker and load the client once.
          isolate: false
        }
      },
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['test/**/*.test.ts'],
          globalSetup: ['test/harness/setup/buildForRoads.ts'],
          setupFiles: ['test/harness/setup/everyTest.ts'],
          // Each wait of a road gives up by itself. The longest road takes a minute or two, and on a busy machine several.
          testTimeout: 400_000,
          hookTimeout: 120_000,
          maxWorkers: 4,
          sequence: { groupOrder: 1 }
        }
      }
    ]
  }
})
