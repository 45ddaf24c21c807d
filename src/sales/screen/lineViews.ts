/** What opens from a line of the cart: the form for its price, quantity and discount, and its serial and IMEI numbers. */
import type { Services } from '../../core/services'
import type { CartLine } from '../../cart/serverSale'
import type { ModalView } from '../../common/overlays/modalViews'
import type { UniqueDetails } from '../../common/screenKit'
import type { SalesScreen } from '../SalesCntrlr'

export interface LineViews {
  /** The line in the form. */
  salesEditStruct?: CartLine
  bEditSaleItem: boolean
  OpenSalesEditModal(line: CartLine): void
  CloseSalesEditModal(): void
  /** Opens the figures of the line at their place in the cart. */
  editLine(index: number): void
  closeLine(): void

  uniqueCartItemName: string
  viewUniqueDetails: UniqueDetails[]
  showIMEINumberDetails(line: CartLine): void
  closeUIModal(): void
}

export function installLineViews(screen: SalesScreen, { modalViews }: Services): void {
  let form: ModalView | undefined
  let numbers: ModalView | undefined

  function open(template: string): ModalView {
    const view = modalViews.create(template, screen)
    view.show()
    return view
  }

  const members: LineViews = {
    bEditSaleItem: false,
    OpenSalesEditModal(line) {
      if (screen.bEditSaleItem) return
      Object.assign(screen, { bEditSaleItem: true, salesEditStruct: line })
      form = open('Sales/salesEdit')
    },
    CloseSalesEditModal() {
      screen.bEditSaleItem = false
      form?.remove()
      screen.focusOn('search')
    },
    editLine: index => void Object.assign(screen, { cartIndex: index, EditTrue: true }),
    closeLine: () => void Object.assign(screen, { cartIndex: -1, EditTrue: false }),

    uniqueCartItemName: '',
    viewUniqueDetails: [],
    showIMEINumberDetails({ imeiNumbers, name, serialnumber }) {
      Object.assign(screen, {
        viewDetails: true,
        uniqueCartItemName: name,
        viewUniqueDetails: [{ serialnumber, imeiNumbers }]
      })
      numbers ??= open('Sales/uniqueItemsForSale')
    },
    closeUIModal() {
      numbers?.remove()
      numbers = undefined
    }
  }
  Object.assign(screen, members)
}
