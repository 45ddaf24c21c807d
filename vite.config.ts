import { quasar, transformAssetUrls } from '@quasar/vite-plugin'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type Rolldown } from 'vite'
import { buildPages } from './scripts/buildPages.ts'
import { printPages } from './scripts/printPages.ts'

/** The page loads all of these at its start, and the browser reads them side by side. */
const groups: Rolldown.CodeSplittingGroup[] = [
  // The phone's plugins load their browser versions on first use: by then the server may be off.
  { name: 'phone', test: /@capacitor\/(?!barcode)/ },
  { name: 'frame', test: /node_modules\/(@vue|vue|vue-router|quasar)\//, tags: ['$initial'] },
  { name: 'libraries', test: /node_modules/, tags: ['$initial'] }
]

/**
 * Much of the libraries runs before the login shows. Told so, Chromium compiles them on other
 * cores while it still reads the client, and not function by function on the page's thread.
 */
const postBanner = ({ name }: Rolldown.RenderedChunk) =>
  ['frame', 'libraries'].includes(name) ? '//# allFunctionsCalledOnLoad' : ''

/** What of a field has to grow with its text. */
const HEIGHTS = /^(font-size|line-height|(min-)?height|top|padding-(top|bottom))$/

export default defineConfig({
  // Relative addresses: the store server serves the pages below a folder of its own.
  base: './',
  plugins: [
    buildPages(),
    printPages(),
    vue({ template: { transformAssetUrls } }),
    quasar({ sassVariables: new URL('./src/app/styles/quasar-variables.sass', import.meta.url).pathname })
  ],
  css: {
    postcss: {
      plugins: [
        {
          // Quasar gives its fields so many pixels. Larger text in the browser's settings would not fit in.
          postcssPlugin: 'fields-in-rem',
          Rule(rule) {
            if (!/\.q-(field|textarea)/.test(rule.selector)) return
            rule.walkDecls(HEIGHTS, declaration => {
              declaration.value = declaration.value.replace(/([\d.]+)px/g, (_px, size) => `${Number(size) / 16}rem`)
            })
          }
        }
      ]
    }
  },
  build: {
    target: 'es2022',
    chunkSizeWarningLimit: 2000,
    rolldownOptions: {
      output: { codeSplitting: { groups }, postBanner },
      // On a busy machine its table would bury the shop's address.
      checks: { bundlerTimings: false }
    }
  },
  server: { host: '127.0.0.1', port: 5173 }
})
