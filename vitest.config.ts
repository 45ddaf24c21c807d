import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

const plugins = () => [vue({ template: { transformAssetUrls } }), quasar()]

export default defineConfig({
  test: {
    silent: 'passed-only',
    // The replication asks for a figure of its progress and leaves the refusal unhandled when a test's server has closed.
    onUnhandledError: ({ name }) => name !== 'FetchError',
    projects: [
      {
        plugins: plugins(),
        // The browser's package fails outside a page; these tests open databases in memory.
        resolve: { alias: { 'pouchdb-browser': 'pouchdb-core' } },
        test: {
          name: 'unit',
          include: ['src/**/*.test.ts', 'store-server/**/*.test.ts', 'desktop/**/*.test.ts'],
          environment: 'node',
          // Every test makes its own services, so files can share a worker and load the client once.
          isolate: false
        }
      },
      {
        plugins: plugins(),
        test: {
          name: 'browser',
          include: ['test/**/*.test.ts'],
          testTimeout: 60_000,
          hookTimeout: 60_000,
          fileParallelism: false
        }
      }
    ]
  }
})
