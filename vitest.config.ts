import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

const plugins = () => [vue({ template: { transformAssetUrls } }), quasar()]

export default defineConfig({
  test: {
    silent: 'passed-only',
    projects: [
      {
        plugins: plugins(),
        // The browser's package fails outside a page; these tests open databases in memory.
        resolve: { alias: { 'pouchdb-browser': 'pouchdb-core' } },
        test: { name: 'unit', include: ['src/**/*.test.ts', 'store-server/**/*.test.ts', 'desktop/**/*.test.ts'], environment: 'node' }
      },
      {
        plugins: plugins(),
        test: { name: 'browser', include: ['test/**/*.test.ts'], testTimeout: 60_000, hookTimeout: 60_000, fileParallelism: false }
      }
    ]
  }
})
