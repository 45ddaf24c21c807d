/** CSV files on their way to the store server, which gets their rows. */
import { call, restClient, wholeReply } from '../common/restClient'
import type { Services } from '../core/services'
import { readCsv } from './csvReader'

type ImportAnswer = [errors: string[], successes: string[]]

export interface CsvUploads {
  /** Rows that don't fit the header are left out, and the user is told their lines. Also takes a whole address. */
  uploadFile(text: string, restKey: string, options?: { sendWelSMS?: boolean }): Promise<ImportAnswer>
  /** @unused */
  uploadFile2(text: string, restKey: string): Promise<ImportAnswer>
  /** @unused */
  importItemsWithBatche(texts: { file: string; batchesFile: string }, restKey: string): Promise<ImportAnswer>
}

/**
 * With 32 unfit lines the message names the first 30 and ends in "and 2 more".
 */
const MOST_LINES_NAMED = 30

/**
 * Each upload turns its text into rows with `rowsOf` and sends them with `post`. Unfit lines never
 * stop an upload: the rows that fit are sent even when the user is told of others.
 */
export function csvUploads(services: Services): CsvUploads {
  function rowsOf(text: string, file = 'file'): object[] {
    const { rows, unfitLines } = readCsv(text)
    if (unfitLines.length) {
      const more = unfitLines.length - MOST_LINES_NAMED
      const lines = unfitLines.slice(0, MOST_LINES_NAMED).join(', ') + (more > 0 ? ` and ${more} more` : '')
      const told = `These lines of the ${file} do not fit its header and are not imported: ${lines}.`
      // Not awaited, so the upload goes on while the message is still open.
      void services.popups.show({ title: 'Lines left out', text: told, buttons: [{ text: 'Close' }] })
    }
    return rows
  }

  // The address is known only when an upload starts, so a client with this single call is made
  // each time.
  const post = (restKey: string, data: object) =>
    restClient(services, { post: call<object, ImportAnswer>('POST', restKey, { fails: wholeReply }) }).post({ data })

  const uploadFile: CsvUploads['uploadFile'] = (text, restKey, options) => {
    const rows = rowsOf(text)
    // The request data is the list of rows itself, so the wish travels on the first row. With no
    // rows there is nothing to carry it, and it is dropped.
    if (options?.sendWelSMS && rows.length) Object.assign(rows[0], { sendWelSMS: true })
    return post(restKey, rows)
  }

  return {
    uploadFile,
    uploadFile2: (text, restKey) => uploadFile(text, restKey),
    // Each file is checked against its own header and gets its own message, which is why the two
    // are named differently.
    importItemsWithBatche: ({ file, batchesFile }, restKey) =>
      post(restKey, { batchesFile: rowsOf(batchesFile, 'batch file'), file: rowsOf(file, 'item file') })
  }
}
