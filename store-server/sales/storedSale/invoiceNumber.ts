import type { DocumentStore } from '../../documentStore'
import type { SettingsDocument } from '../../settings/defaultSettings'
import type { InvoiceNumber } from '../openSale/openSale'
import type { SaleDocument } from './saleDocument'
import { SALE_HEADER, splitFields } from './transactionFields'

/** Invoices are numbered without gaps within a run; a new run begins again with 1 and has its own prefix. */
export async function nextInvoiceNumber(maindb: DocumentStore, settings: SettingsDocument): Promise<InvoiceNumber> {
  const invoiceCheckpoint = Number(settings.invoiceCurrentCheckpoint)
  const run =
    settings.invoiceCheckpointValue.find(({ value }) => Number(value) === invoiceCheckpoint) ??
    settings.invoiceDefaultCheckpoint
  const sale_id = await maindb.nextNumber('sale')
  const last = await maindb.get<SaleDocument>(`sale_${sale_id - 1}`)
  return { sale_id, num: last ? numberAfter(last, invoiceCheckpoint) : 1, prefix: run.prefix, invoiceCheckpoint }
}

function numberAfter({ sales_info }: SaleDocument, checkpoint: number): number {
  const last = splitFields(SALE_HEADER, sales_info)
  return Number(last.invoiceCheckpoint) === checkpoint ? Number(last.num) + 1 : 1
}
