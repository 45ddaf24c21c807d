/*
 * Adds the print pages to a production build by running two further Vite builds inside it, one for
 * documents and one for labels. Their results stay in memory and are emitted as assets of the
 * outer build. The document pages share one script and one stylesheet and differ in their name,
 * whereas the label page carries both within itself.
 */
import vue from '@vitejs/plugin-vue'
import { build, type Plugin, type Rolldown } from 'vite'
import { SETTINGS_PARAMETER } from '../src/printing/pages/pageAddress.ts'

const FOLDER = 'resourcesTemplates'
const LABEL_PAGE = 'barcode_elements'

/** The desktop shell's print pages. They are compiled apart from the client, of which they need next to nothing. */
export function printPages(): Plugin {
  return {
    name: 'print-pages',
    apply: 'build',
    async generateBundle() {
      const emit = (name: string, source: string) =>
        this.emitFile({ type: 'asset', fileName: `${FOLDER}/${name}`, source })
      const [documents, labels] = await Promise.all([
        compile('src/printing/pages/main.ts'),
        compile('src/printing/labels/page/main.ts')
      ])

      emit('documents.js', documents.script)
      emit('documents.css', documents.styles)
      // The script stands inside the body, so that the body exists by the time it runs.
      const linked = '<link rel="stylesheet" href="documents.css"><body><script src="documents.js"></script>'
      for (const name of Object.keys(SETTINGS_PARAMETER).filter(name => name !== LABEL_PAGE))
        emit(`${name}.html`, page(name, `data-page="${name}"`, linked))

      // In one file, because a copy of it is opened from disk for printing by hand.
      const inside = `<style>${labels.styles}</style><body><script>${labels.script.replaceAll('</script', '<\\/script')}</script>`
      emit(`${LABEL_PAGE}.html`, page(LABEL_PAGE, 'data-request="SERVER_URL_TO_GET_PARAM_JSON"', inside))
    }
  }
}

const page = (title: string, attribute: string, content: string) =>
  `<!doctype html><html lang="en" ${attribute}><meta charset="utf-8"><title>${title}</title><link rel="icon" href="data:,">${content}</html>`

/**
 * Without `configFile: false` the inner build would load the project's own configuration. The
 * `iife` format yields a script that runs from a plain script tag, without module loading.
 */
async function compile(input: string): Promise<{ script: string; styles: string }> {
  const { output } = (await build({
    configFile: false,
    logLevel: 'error',
    publicDir: false,
    plugins: [vue()],
    build: {
      write: false,
      target: 'es2022',
      cssCodeSplit: false,
      rolldownOptions: { input, output: { format: 'iife' } }
    }
  })) as Rolldown.RolldownOutput
  // The entry's chunk comes first in the output. The styles are the text of the assets after it,
  // or an empty string when there are none.
  const [script, ...assets] = output
  return { script: script.code, styles: assets.map(asset => ('source' in asset ? String(asset.source) : '')).join('') }
}
