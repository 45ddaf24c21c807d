import type { HtmlTagDescriptor, Plugin } from 'vite'
import { BUILD_NAMES } from '../src/core/builds.ts'

/** Beside index.html, one page a build: the same but for the name of its record. */
export function buildPages(): Plugin {
  return {
    name: 'build-pages',
    enforce: 'post',
    transformIndexHtml: (html, { bundle = {} }) =>
      Object.keys(bundle)
        .filter(file => file.startsWith('assets/') && !html.includes(file))
        .flatMap(earlyLink),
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

function earlyLink(file: string): HtmlTagDescriptor[] {
  const href = `./${file}`
  // What is loaded on first use (charts, the camera's reader) waits in the browser's cache: by then the server may be off.
  if (file.endsWith('.js')) return [{ tag: 'link', attrs: { rel: 'prefetch', href }, injectTo: 'body' }]
  // Icons that come after the first screen have it laid out twice.
  if (file.endsWith('.woff2'))
    return [{ tag: 'link', attrs: { rel: 'preload', as: 'font', href, crossorigin: true }, injectTo: 'head' }]
  return []
}
