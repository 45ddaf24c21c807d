import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { buildPages } from './scripts/buildPages.ts'
import { printPages } from './scripts/printPages.ts'

export default defineConfig({
  // Relative addresses: the store server serves the pages below a folder of its own.
  base: './',
  plugins: [
    buildPages(),
    printPages(),
    vue({ template: { transformAssetUrls } }),
    quasar({ sassVariables: new URL('./src/app/styles/quasar-variables.sass', import.meta.url).pathname })
  ],
  build: {
    target: 'es2022',
    chunkSizeWarningLimit: 2000,
    // The phone's plugins load their browser versions on first use: by then the server may be off.
    rolldownOptions: { output: { codeSplitting: { groups: [{ name: 'phone', test: /@capacitor\/(?!barcode)/ }] } } }
  },
  server: { host: '127.0.0.1', port: 5173 }
})
