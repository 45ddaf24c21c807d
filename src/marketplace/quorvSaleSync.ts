/** @unused The invoices that lie as PDF files on the shop's computer, and their upload. Needs the desktop shell. */
import dayjs from 'dayjs'
import type { Services } from '../core/services'
import { marketplaceSettings } from './quorvCommonSvc/gateway'
import { timeOfPath, type InvoiceDetails, type UploadRecord } from './quorvSalesSvc'

type Epoch = number | string

export interface QuorvSaleSync {
  getRootFolder(): Record<string, string>
  getFolders(): Promise<string[]>
  getFilesFromFolder(folder: string): Promise<string[]>
  getAllPendings(): Promise<string[]>
  getUnMappedSales(): Promise<string[]>
  getPathofUnMappedPdf(name: string): string
  /** Of the copy in the history. */
  getMappedPdfPathByEpoch(epoch?: Epoch): string
  getPendingPdfPathByEpoch(epoch?: Epoch): string
  getInfoFilePathByPdfPath(path: string): string
  getEpochTimeFromPath(path: string): string
  getEpochTimeFromFileName(name: string): string
  getInfo(pdfName: string): Promise<InvoiceDetails>
  /** Takes `path` out of the details. */
  createInfoFile(details: InvoiceDetails): Promise<true>
  saveInvoiceHistory(path: string): Promise<true>
  saveToPendingFolder(path: string): Promise<true>
  deleteThisFile(path: string): Promise<void>
  /** Uploads the first waiting invoices and deletes those that were accepted. Failures are only logged. */
  syncPendingsToCloud(): Promise<void>
}

const INVOICES_AT_ONCE = 5

/**
 * An invoice is a PDF and a JSON file of details, tied together by the time in their names. The
 * folders are worked out once from the settings and `setType`, so later changes to either don't
 * reach a service that is already built.
 */
export function quorvSaleSync(services: Services): QuorvSaleSync {
  const { appState, desktopShell: files, loggerSvc } = services
  const folders = marketplaceSettings(services).sQuorvInvoiceSyncPath ?? {}
  // The parts are joined without a separator, so `ROOT` and the folder names have to bring their
  // own closing slash: 'C:/Invoices/' and 'shop' give 'C:/Invoices/SHOP/'.
  const appFolder = `${folders.ROOT}${appState.setType?.toUpperCase()}/`
  const [info, pending, unmapped] = ['INFO', 'PENDING SYNC', 'NOT REGISTERED'].map(key => appFolder + folders[key])
  // One folder per day in local time: 1700000000000 falls into '2023-Nov-14' where the clock runs
  // on UTC. `Number` is needed because dayjs would read a string of digits as a written date, not
  // as milliseconds.
  const historyOf = (epoch: Epoch) => appFolder + dayjs(Number(epoch)).format('YYYY-MMM-DD')

  const members: QuorvSaleSync = {
    getRootFolder: () => folders,
    getFolders: () => files.listFolder(appFolder),
    getFilesFromFolder: folder => files.listFolder(folder),
    getAllPendings: () => files.listFolder(pending),
    getUnMappedSales: () => files.listFolder(unmapped),
    getPathofUnMappedPdf: name => unmapped + name,
    // The default is taken once, so the day folder and the file name come from the same moment.
    getMappedPdfPathByEpoch: (epoch = Date.now()) => `${historyOf(epoch)}/${epoch}.pdf`,
    getPendingPdfPathByEpoch: (epoch = Date.now()) => `${pending}${epoch}.pdf`,
    getInfoFilePathByPdfPath: path => `${info}${timeOfPath(path)}.json`,
    getEpochTimeFromPath: timeOfPath,
    // Cuts at the first dot: '1700000000000.pdf' gives '1700000000000'.
    getEpochTimeFromFileName: name => name.split('.')[0],
    getInfo: async name =>
      JSON.parse(await files.readTextFile(`${info}${members.getEpochTimeFromFileName(name)}.json`)) as InvoiceDetails,
    // Changes the object it is given: afterwards the caller's `details` has no `path`. The file's
    // name is derived from the path, so that has to happen before the delete.
    async createInfoFile(details) {
      if (!details.path) throw 'Missing data'
      const path = members.getInfoFilePathByPdfPath(details.path)
      delete details.path
      await files.writeFile(path, JSON.stringify(details))
      return true
    },
    async saveInvoiceHistory(path) {
      // The day's folder has to be there before the copy. The source file stays where it is.
      await files.makeFolder(historyOf(timeOfPath(path)))
      await files.copyFile(path, members.getMappedPdfPathByEpoch(timeOfPath(path)))
      return true
    },
    async saveToPendingFolder(path) {
      // Keeps the file's own name, taken as what follows the last forward slash.
      await files.copyFile(path, pending + path.split('/').at(-1))
      return true
    },
    deleteThisFile: path => files.deleteFile(path),
    syncPendingsToCloud: () => upload().catch(() => loggerSvc.error('The waiting invoices were not uploaded'))
  }

  /** One that can't be read must not keep the others waiting for good. */
  async function nextInvoices(): Promise<UploadRecord[]> {
    const records: UploadRecord[] = []
    for (const name of await members.getAllPendings()) {
      try {
        // Puts back the path that `createInfoFile` left out of the stored details.
        const details = { ...(await members.getInfo(name)), path: pending + name }
        records.push(await services.quorvSalesSvc.getAPIParamFromData(details))
      } catch (error) {
        loggerSvc.error(`The invoice ${name} can't be read: ${String(error)}`)
      }
      // Counts the invoices that could be read, not the files tried: if the first two of seven are
      // broken, the third to the seventh are sent.
      if (records.length === INVOICES_AT_ONCE) break
    }
    return records
  }

  // Whatever the marketplace doesn't accept stays in the pending folder and is picked up again by
  // a later run. Any error ends the run and is logged by `syncPendingsToCloud`.
  async function upload(): Promise<void> {
    const invoiceDocs = await nextInvoices()
    if (!invoiceDocs.length) return
    const param = { shopInfo: services.quorvSalesSvc.getShopInfo(), invoiceDocs }
    const { data } = await services.quorvCommonSvc.callEndPoint('updatePdfInvoice', param, { isQuiet: true })
    // The reply comes from outside: it chooses among what was sent, and names no file itself.
    const acceptedIds = Array.isArray(data) ? data.map(String) : []
    // Ids are compared as strings, as the reply may hold numbers. If '17' and '18' were sent and
    // [18, 99] comes back, only '18' is deleted.
    const accepted = invoiceDocs.filter(({ invoiceId }) => acceptedIds.includes(invoiceId))
    if (!accepted.length) loggerSvc.error('all invoices failed')
    // The path is rebuilt from the id, so `invoiceId` has to equal the PDF's name without its
    // ending. The file of details is left in place.
    for (const { invoiceId } of accepted) await files.deleteFile(members.getPendingPdfPathByEpoch(invoiceId))
  }

  // Runs once when the service is built, and nothing waits for its result.
  void testFilePermission(services, `${info}permissionTest.txt`)
  return members
}

/**
 * Tries the info folder by writing, reading back and deleting a small file. Missing settings are
 * thrown inside the `try`, so they end in the same popup as a refused write.
 */
async function testFilePermission(services: Services, path: string): Promise<void> {
  const { desktopShell: files, loggerSvc, navHandler, popups } = services
  try {
    if (!marketplaceSettings(services).sQuorvInvoiceSyncPath) throw 'The settings name no invoice folder'
    // The current time makes the text differ from one run to the next, so a file left by an
    // earlier run doesn't pass for a successful write.
    const written = String(Date.now())
    await files.writeFile(path, written)
    if ((await files.readTextFile(path)) !== written) throw 'File Permission Issue. Failed to Write/Read File'
    await files.deleteFile(path)
  } catch (error) {
    loggerSvc.error(error)
    const text = [
      'Please try this to fix:\n',
      { bold: '1. Run as Adminstrator' },
      ', or\n',
      { bold: '2. Change the Quorv Invoice Folder' }
    ]
    await popups.show({ title: 'File Permission Issue', text, buttons: [{ text: 'Close' }] })
    // Comes after the awaited popup, so the user has the advice first and then gets to the
    // configuration screen.
    navHandler.push('app.storeConfig')
  }
}
