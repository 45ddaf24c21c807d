import type { Plugin } from 'vite'
import { BUILD_NAMES } from '../src/core/builds.ts'

/** Beside index.html, one page a build: the same but for the name of its record. */
export function buildPages(): Plugin {
  return {
    name: 'build-pages',
    enforce: 'post',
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
