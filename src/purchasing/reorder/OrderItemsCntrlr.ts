/** Ordering what runs low: the list that goes to a supplier, and the picker for further items. */
import type { ListedItem } from '../../catalogue/itemRecords'
import type { Popover } from '../../common/overlays/modalViews'
import type { CommonValidationKit } from '../../common/screenKit'
import type { Services } from '../../core/services'
import { supplierName } from '../../people/fullName'
import type { SupplierDocument } from '../../suppliers/supplierRecords'
import { installItemPicker, type ItemPicker } from '../itemPicker'
import { findIds, orderList, type OrderRow, type OrderSupplier } from './orderList'
import { installSendOrder, type SendOrderKit } from './sendOrder'

interface Own {
  /** Who gets the order: whoever was picked for it, else the supplier of the purchase in progress. */
  orderSupplier(): OrderSupplier
  popover: Popover
  /**
   * True from the start until the low items have been read or the reading has failed. It says
   * nothing about the purchase, which is loaded separately.
   */
  isReadingLowStock: boolean
  orderRows(): OrderRow[]
  addItem2OrderCart(item: ListedItem): void
  selectedItem(): OrderRow[]
  allSelected(): boolean
  selectAllItems(): void
  confirmDelete(row: OrderRow): Promise<void>
  confirmDeleteAll(): Promise<void>
  openSupplierSelect(): void
  orderMoreItems(): void
  showOrderList(): void
}

export interface OrderItemsScreen extends CommonValidationKit, ItemPicker, SendOrderKit, Own {}

export function OrderItemsCntrlr(screen: OrderItemsScreen, services: Services): void {
  const { appState, GOBACK, itemDataSvc, modalViews, navHandler, receivingDataSvc: shared } = services
  const { quantityText } = services.displayFilters
  const list = orderList(appState)
  // Two states share this controller; only the picker gets item cards, and `orderMoreItems` does
  // nothing there.
  const isPicker = appState.currentState === 'app.orderItems'
  services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  installItemPicker(screen, services, {
    // Looks the method up when an item is taken, because `members` are assigned to the screen only
    // further down.
    take: item => screen.addItem2OrderCart(item),
    tellNotFound: () => screen.showErrorPopUp('No item has this name, barcode or code.', 'Warning'),
    hasCards: isPicker,
    takesCameraCodes: true
  })
  installSendOrder(screen, services)

  // `rows` is settled before the question appears, so a row ticked while it is open is not removed
  // with the others.
  async function confirmRemoval(which: string, rows: OrderRow[]): Promise<void> {
    if (await screen.confirmLoss(`Are you sure you want to delete ${which} from cart?`, 'DELETE')) list.remove(rows)
  }

  async function addLowItems(): Promise<void> {
    const { data } = await services.reportsServerApis.LowInventoryRep({ excel: 0 })
    const low = data.map(({ item_id, name, quantity, receiving_quantity }) => ({
      item_id,
      name,
      quantity,
      // As text, since people may type anything there: "2 boxes".
      receiving_quantity: quantityText(Number(receiving_quantity ?? 0))
    }))
    // At the last visit this device may not have had all items yet.
    for (const rows of [list.rows(), low]) findIds(rows, itemDataSvc.fullItemsCollection)
    // Must follow `findIds`, since only rows with an id can be looked up. It refreshes the rows
    // listed so far; an item whose stock is unknown here keeps its old figure.
    list.showStock(item_id => itemDataSvc.getItemByItemId(item_id)?.quantity)
    // Rows are compared by id, or by name without one. Had the ids not been found first, one item
    // could count as 7 in the list and as "Rice" in the report, and be listed twice.
    list.offerLow(low)
  }

  /** The goods will come from there. Those that are being received already keep their supplier. */
  async function setSupplier(supplier: SupplierDocument): Promise<void> {
    const { email, person_id, phone_number } = supplier
    // The cart is looked at inside the turn, so the decision rests on its content at that moment
    // and not on what it held when the supplier was picked.
    await shared.inTurn(async () => {
      const { noOfItemsInCart } = shared.getReceivingsCartDataStruct()
      if (!noOfItemsInCart) await services.supplierServerApis.addSupplier2RecApi({ supplier_id: person_id })
    })
    // Comes after the awaited turn: if that rejects, the list keeps the supplier it had.
    list.setSupplier({
      supplier_id: person_id,
      supplier: supplierName(supplier),
      supplier_email: email,
      supplier_phone: phone_number
    })
  }

  const members: Own = {
    // Falls back as a whole, not field by field: a picked supplier without an e-mail address does
    // not borrow the one of the purchase.
    orderSupplier: () => list.supplier() ?? shared.getReceivingsCartDataStruct().receiveData,
    popover: modalViews.createPopover('Placeorder/orderItemsPopOver', screen),
    isReadingLowStock: true,
    orderRows: list.rows,
    addItem2OrderCart({ id, name, quantity }) {
      // The row has no order quantity, so it counts as zero until somebody types one. It is not
      // marked as offered either, so `offerLow` won't drop it when the item isn't low.
      list.add([{ item_id: id, name, quantity }])
      screen.showToast(`${name} Added to Cart`)
    },
    selectedItem: () => list.rows().filter(({ checked }) => checked),
    // The length is checked because `every` is true for an empty list.
    allSelected: () => list.rows().length > 0 && list.rows().every(({ checked }) => checked),
    selectAllItems() {
      // Read once, before the loop: clearing the first row already makes `allSelected` false, and
      // the next row would be ticked again. With two of three rows ticked, all get ticked; the
      // next call clears all three.
      const checked = !screen.allSelected()
      for (const row of list.rows()) row.checked = checked
    },
    confirmDelete: row => confirmRemoval('this Item', [row]),
    confirmDeleteAll: () => confirmRemoval('these Items', screen.selectedItem()),
    openSupplierSelect: () =>
      services.pickers.open('app.suppliers', {
        text: 'Add Supplier',
        take: setSupplier
      }),
    orderMoreItems() {
      if (!isPicker) navHandler.push('app.orderItems')
    },
    showOrderList: () => navHandler.leaveFor('app.ItemstoBordered')
  }
  Object.assign(screen, members)

  GOBACK.backButtonHandle()
  const tell = (error: unknown) => screen.handleError(error)
  // Not awaited, so the screen is usable meanwhile. The flag is cleared on the screen because
  // `Object.assign` copied its value, and after `catch`, so it falls on failure too.
  void addLowItems()
    .catch(tell)
    .finally(() => (screen.isReadingLowStock = false))
  // `orderSupplier` reads this purchase while no supplier has been picked for the list.
  shared.inTurn(async () => shared.show(await services.receivingsServerApis.getReceivingsApi())).catch(tell)
}
