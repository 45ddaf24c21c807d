/** The restaurant's tables as they are now, and the calls that change them. */
import type { Services } from '../../core/services'
import type { RestaurantServerApis } from '../restaurantServerApis'
import type { StoredDocument } from '../../store-link/databases/storedDocument'
import type { NewOrderRecord, NewTable, TableNo } from '../tableDocument'
import { compareArray, compareObject } from './compare'
import { formatDataPagination, getAllCheckoutOrder, type OrdersRow } from './kotRows'
import { deriveValues, type TableEntry } from './tableEntry'
import { tableWatch, type TableWatch } from './tableWatch'

type Answer<Name extends keyof RestaurantServerApis> = ReturnType<RestaurantServerApis[Name]>

interface TableCalls extends Pick<
  RestaurantServerApis,
  'getCustomersApi' | 'allSuspendedSalesApi' | 'getBillForOrder'
> {
  /** "exists" when the number is taken. */
  createNewTable(table: NewTable): Promise<string>
  deleteTable(tableNo: TableNo): Answer<'deleteTableApi'>
  deleteOrdersOfTable(tableNo: TableNo, orderNo: number): Answer<'deleteOrdersOfTableApi'>
  getMaxOrderNo(tableNo: TableNo): Answer<'getMaxOrderNoApi'>
  checkAlreadyReserved(tableNo: TableNo): Answer<'checkAlreadyReservedApi'>
  checkReservation4table(tableNo: TableNo): Answer<'checkReservation4tableApi'>
}

/** A fresh one each time: nothing of one order or search is left for the next. */
const blankRecords = {
  TableStruct1FrmDSVC: (): NewOrderRecord => ({
    table_no: '',
    order_no: '',
    guests: '',
    reservation_id: '',
    order_desc: ''
  }),
  getTableStruct: (): NewTable => ({ table_no: '', desc: '' }),
  getcheckReservation4table: () => ({ tableNo: '' }),
  getsearchReservation: () => ({ searchReserveObj: { searchReserveField: '' } }),
  gettablesListWthOrdrs: () => ({ allTables: {}, tablesWithTimeTrack: [] })
}

const helpers = { ...blankRecords, compareObject, compareArray, formatDataPagination }
type Helpers = typeof helpers

export interface RestaurantDataSvc extends TableCalls, TableWatch, Helpers {
  /** In the order of their first arrival. Templates and watchers that call these follow the tables. */
  gettablesData(): readonly TableEntry[]
  /** @unused */
  getallReservationData(): readonly TableEntry[]
  getItemCollectionItemById(id: string): TableEntry | undefined
  /** Only to learn that they have changed: what they say is asked of the store server. */
  getBookings(): readonly StoredDocument[]

  /** For what is not drawn by a template: one callback a document type, after each arrival. */
  registerForRenderApply(docType: string, callback: () => void): void
  unregisterRenderApply(docType: string): void
  /** @unused */
  getAllCheckoutOrder(): Promise<OrdersRow[]>
}

export function restaurantDataSvc(services: Services): RestaurantDataSvc {
  const renderers = new Map<string, () => void>()
  const watch = tableWatch()
  const lastSeen = new Map<string, TableEntry>()

  const tables = services.pouchChangesEventHelper.initCollection2<TableEntry>('table', {
    postProcessing(id, table, isRemoved) {
      // A removed table is still in the list at this moment.
      queueMicrotask(() => renderers.get('table')?.())
      if (isRemoved) return void lastSeen.delete(id)
      const before = lastSeen.get(id)
      deriveValues(table)
      lastSeen.set(id, table)
      watch.arrived(table, before)
    }
  })

  const bookings = services.pouchChangesEventHelper.initCollection2('tableReservation')

  return {
    ...helpers,
    ...watch.setters,
    ...tableCalls(services.restaurantServerApis),
    gettablesData: () => tables.list,
    getallReservationData: () => tables.list,
    getItemCollectionItemById: id => tables.get(id),
    getBookings: () => bookings.list,
    registerForRenderApply: (docType, callback) => void renderers.set(docType, callback),
    unregisterRenderApply: docType => void renderers.delete(docType),
    getAllCheckoutOrder: () => getAllCheckoutOrder(services)
  }
}

const tableCalls = (server: RestaurantServerApis): TableCalls => ({
  createNewTable: table => server.createTableApi(table),
  deleteTable: table_no => server.deleteTableApi({ table_no }),
  deleteOrdersOfTable: (table_no, order_no) => server.deleteOrdersOfTableApi({ table_no, order_no }),
  getMaxOrderNo: table_no => server.getMaxOrderNoApi({ table_no }),
  checkAlreadyReserved: tableNo =>
    server.checkAlreadyReservedApi({ ...blankRecords.TableStruct1FrmDSVC(), table_no: tableNo }),
  checkReservation4table: tableNo => server.checkReservation4tableApi({ tableNo }),
  getCustomersApi: () => server.getCustomersApi(),
  allSuspendedSalesApi: () => server.allSuspendedSalesApi(),
  getBillForOrder: request => server.getBillForOrder(request)
})
