import type { EmployeeDocument, StoredDocument } from '../../documents'
import type { DocumentStore } from '../../documentStore'
import { refuse } from '../../refusal'
import type { CallContext } from '../../restCalls'
import type { SettingsDocument } from '../../settings/defaultSettings'
import { goodsOf, mergedLines, takenBack } from '../../restaurant/kotLines'
import { employeeName } from '../storedSale/saleDocument'
import { customerName, customerOfSale } from './customerOfSale'
import { FORM, isReadable, isShared, newSale, type OpenSale } from './openSale'
import { paidOf } from './payments'
import { amountsOf, roundingOf } from './saleAnswer'

/** Parked sales belong to the shop: any terminal can resume them. */
interface SuspendedSaleDocument extends StoredDocument {
  /** Absent in what the first versions parked. */
  form?: number
  sale: OpenSale
  sale_time: string
  customer: string
  employee: string
}

const TYPE = 'suspendedSale'
const UNREADABLE = 'Parked by another version of this program: it can’t be resumed here. Please enter it anew.'

/** Parks the sale in progress; one without lines and payments is not worth keeping. */
export async function suspendSale(context: CallContext): Promise<void> {
  const { state, user } = context.session
  // Resumed by somebody else, it would be completed over the stored one.
  if (state.sale?.edited) refuse('A stored sale is open for changes, and can’t be parked. Finish or cancel it first.')
  if (state.sale) await parkSale(context.maindb, state.sale, user)
  state.sale = newSale()
}

/** What the kitchen has already stays with the order of the table. Only dishes that were added since could be lost. */
function withoutOrder(sale: OpenSale): OpenSale {
  const { loaded, table: _table, ...rest } = sale
  if (!loaded) return sale
  const lines = mergedLines([...takenBack(loaded.lines), ...sale.lines], goodsOf).filter(({ quantity }) => quantity > 0)
  return { ...rest, lines }
}

export async function parkSale(maindb: DocumentStore, begun: OpenSale, employee: EmployeeDocument): Promise<void> {
  // It has its place among the orders already.
  if (isShared(begun)) return
  const sale = withoutOrder(begun)
  if (!sale.lines.length && !sale.payments.length) return
  const customer = await customerOfSale(sale, maindb)
  const document: SuspendedSaleDocument = {
    _id: `${TYPE}_${await maindb.nextNumber(TYPE)}`,
    form: FORM,
    sale,
    sale_time: new Date().toISOString(),
    customer: customer ? customerName(customer) : '',
    employee: employeeName(employee)
  }
  maindb.put(document)
}

export const suspendedSales = async (maindb: DocumentStore): Promise<OpenSale[]> =>
  (await maindb.list<SuspendedSaleDocument>(TYPE)).filter(isReadableHere).map(({ sale }) => sale)

export async function listSuspendedSales({ maindb, settings }: CallContext) {
  const documents = await maindb.list<SuspendedSaleDocument>(TYPE)
  return documents.map(document => ({
    sale_id: Number(document._id.slice(TYPE.length + 1)),
    sale_time: document.sale_time,
    customer: document.customer,
    employee: document.employee,
    ...(isReadableHere(document) ? contentOf(document.sale, settings) : { goods: UNREADABLE })
  }))
}

const isReadableHere = ({ form = FORM, sale }: SuspendedSaleDocument) => isReadable(form, sale)

const contentOf = (sale: OpenSale, settings: SettingsDocument) => ({
  customer_id: sale.customer_id,
  payments_total: paidOf(sale.payments, roundingOf(settings)),
  total: amountsOf(sale, settings).total,
  goods: sale.lines.map(({ name }) => name).join(', ')
})

/** A cart that holds something is parked first, so that neither sale is lost. */
export async function resumeSale(context: CallContext, sale_id: number): Promise<void> {
  const document = await suspendedSale(context, sale_id)
  if (!isReadableHere(document)) refuse(UNREADABLE)
  await suspendSale(context)
  context.session.state.sale = document.sale
  context.maindb.remove(document._id)
}

/** For what another version of the program has parked: `change` gives what of a sale stays parked. */
export async function changeSuspendedSales(
  maindb: DocumentStore,
  change: (sale: OpenSale) => Promise<OpenSale | undefined>
): Promise<void> {
  for (const document of (await maindb.list<SuspendedSaleDocument>(TYPE)).filter(isReadableHere)) {
    const sale = await change(document.sale)
    if (sale === document.sale) continue
    if (sale) maindb.put(Object.assign(document, { sale }))
    else maindb.remove(document._id)
  }
}

export async function deleteSuspendedSale(context: CallContext, sale_id: number): Promise<void> {
  context.maindb.remove((await suspendedSale(context, sale_id))._id)
}

async function suspendedSale({ maindb }: CallContext, sale_id: number): Promise<SuspendedSaleDocument> {
  const document = await maindb.get<SuspendedSaleDocument>(`${TYPE}_${sale_id}`)
  return document ?? refuse('This sale was resumed or deleted in the meantime.')
}
