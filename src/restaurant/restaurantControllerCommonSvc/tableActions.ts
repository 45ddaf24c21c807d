/** Creating and deleting tables. The cards change when the table's document arrives, never before. */
import type { Services } from '../../core/services'
import { writeOnce } from '../../common/writeOnce'
import type { TableEntry } from '../restaurantDataSvc/tableEntry'
import type { NewTable, TableNo } from '../tableDocument'
import type { TablesScreen } from './restaurantControllerCommonSvc'

export interface TableActions {
  /** The form's record. */
  TableStruct: NewTable
  tableExists: boolean
  tableOrderNoNotZeroError: boolean
  /** Each card has a button that deletes it. */
  deleteScreen: boolean

  openCreateNewTable(): void
  closeNewTable(): void
  createNewTableModalInstance(): void
  tableOrderNoNotZeroErrorfunc(typed?: string): void
  createNewTable(table: NewTable): Promise<void>

  /** Asks whether to turn the delete mode on. */
  Deleteconfirm(): void
  DeleteTableCancle(): void
  refineConfirmDeleteTable(table: TableEntry): Promise<void>
  confirmDeleteTable(tableNo: TableNo, orderCount: number): Promise<void>
  deleteTable(tableNo: TableNo): Promise<void>
}

export function installTableActions(screen: TablesScreen, services: Services): void {
  const { modalViews, restaurantDataSvc } = services
  const form = modalViews.create('Restaurant/createNewtable', screen)
  const emptyForm = () => ({
    TableStruct: restaurantDataSvc.getTableStruct(),
    tableExists: false,
    tableOrderNoNotZeroError: false
  })

  const members: TableActions = {
    ...emptyForm(),
    deleteScreen: false,

    openCreateNewTable() {
      Object.assign(screen, emptyForm())
      screen.createNewTableModalInstance()
    },
    closeNewTable() {
      Object.assign(screen, emptyForm())
      if (form.isShown) screen.focusToSearch()
      form.hide()
    },
    createNewTableModalInstance: () => form.show(),
    tableOrderNoNotZeroErrorfunc(typed = '') {
      Object.assign(screen, { tableOrderNoNotZeroError: Number(typed) === 0, tableExists: false })
    },
    createNewTable: ({ table_no, desc }) =>
      screen.runAlone(async () => {
        if (!table_no) return
        const send = () => restaurantDataSvc.createNewTable({ table_no, desc: desc || undefined })
        screen.tableExists = (await writeOnce(services, { what: 'The table', send })) === 'exists'
        if (!screen.tableExists) screen.closeNewTable()
      }),

    Deleteconfirm() {
      if (!restaurantDataSvc.gettablesData().length) return screen.showErrorPopUp('there are no tables available')
      const begin = () => {
        screen.deleteScreen = true
        screen.focusOnElement('.table-delete')
      }
      screen.confirmPopup('Move to Delete table Screen?', 'DELETE', begin, () => screen.DeleteTableCancle())
    },
    DeleteTableCancle: () => void (screen.deleteScreen = false),
    async refineConfirmDeleteTable({ mergeTables, mergeWith, orders, table_no }) {
      if (mergeWith || mergeTables) screen.showAlertPopup('Alert', "You can't delete merged Table.")
      else await screen.confirmDeleteTable(table_no, orders.length)
    },
    async confirmDeleteTable(tableNo, orderCount) {
      if (orderCount) await screen.confirmStep('This table has pending orders ,table cannot be deleted', 'Warning')
      else if (await screen.confirmLoss('Do you want to Delete Table?', 'Delete Table'))
        await screen.deleteTable(tableNo)
    },
    deleteTable: tableNo =>
      screen.runAlone(async () => {
        await restaurantDataSvc.deleteTable(tableNo)
        screen.deleteScreen = false
        screen.focusToSearch()
      })
  }
  Object.assign(screen, members)
}
