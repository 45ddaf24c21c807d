import type { Plugin } from 'vite'
import { BUILD_NAMES } from '../src/core/builds.ts'

/** Beside index.html, one page a build: the same but for the name of its record. */
export function buildPages(): Plugin {
  return {
    name: 'build-pages',
    enforce: 'post',
    // What is loaded on first use (charts, the camera's reader) waits in the browser's cache: by then the server may be off.
    transformIndexHtml: (html, { bundle = {} }) =>
      Object.keys(bundle)
        .filter(file => /^assets\/.*\.js$/.test(file) && !html.includes(file))
        .map(file => ({ tag: 'link', attrs: { rel: 'prefetch', href: `./${file}` }, injectTo: 'body' })),
    generateBundle(_options, bundle) {
      const page = bundle['index.html']
      if (page?.type !== 'asset') return
      for (const name of BUILD_NAMES) {
        const source = String(page.source).replace(/data-build="\w+"/, `data-build="${name}"`)
        this.emitFile({ type: 'asset', fileName: `${name}.html`, source })
      }
    }
  }
}
