/** Changing a line of the cart. The form works on a copy: only the store server changes the line on show. */
import { roundFinely, roundTo } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import type { PurchaseLine, ReceiveData } from '../serverPurchase'
import { shownPurchase, type PurchaseKit, type PurchaseViews } from './purchaseKit'
import { purchaseWrites } from './purchaseWrites'
import { boughtQuantity, lineNow, lineOf } from './removeItem'

export interface LineEditKit {
  /** The copy that is being edited. */
  batchStruct?: PurchaseLine
  /** The line at `cartIndex` is edited in its row, by a host that draws the fields. */
  EditTrue: boolean
  cartIndex: number

  EditBatch(line: PurchaseLine): void
  CloseAddBatchModal(): void
  /** Saves the form. A line that is left with nothing is deleted. */
  mappRecvItemEdit(): Promise<void>
  /** Sends the line and closes the form. A failure is told, and leaves the form as it is. */
  recvItemEdit(line: PurchaseLine): Promise<void>
  makeEditTrue(line: PurchaseLine, isEditing: boolean, index: number): void
  /** @unused Gives the other units their share of the purchase unit's prices, and saves. */
  computeUnitPrices(line: PurchaseLine): Promise<void>
}

const IS_GONE = 'This line is not in the cart any more.'

export function installLineEdit(screen: PurchaseKit, services: Services, views: PurchaseViews): void {
  const { commonControllerValidationSvc, receivingDataSvc: shared, receivingsServerApis, utilsSvc } = services
  let asBegun: PurchaseLine | undefined

  function begin(line: PurchaseLine): PurchaseLine {
    asBegun = line
    screen.batchStruct = { ...utilsSvc.clone(line), expiry: line.expiry && new Date(line.expiry) }
    return screen.batchStruct
  }

  /**
   * The form of an item without multiple units shows the prices of the unit that it is bought in. When the item is sold
   * in another unit, that one gets its share of what was typed: 58 for a kilo is 0.058 for a gram.
   */
  function carryPrices({ baseUnitId, unitId, unitsInfo }: PurchaseLine): void {
    const { [unitId]: typed, ...others } = unitsInfo
    const before = asBegun?.unitsInfo[unitId]
    for (const [id, other] of Object.entries(others)) {
      const count = commonControllerValidationSvc.getFactorAB(unitId, id, baseUnitId, unitsInfo)
      const shareOf = (price = 0) => roundFinely(price / count)
      // Of a free box the pieces keep their price: the next one will cost something again.
      if (typed.purchasePrice && typed.purchasePrice !== before?.purchasePrice)
        other.purchasePrice = shareOf(typed.purchasePrice)
      if (typed.mrp !== before?.mrp) other.mrp = shareOf(typed.mrp)
      for (const [profileId, price] of Object.entries(typed.pProfilesData)) {
        if (price.sellingPrice === before?.pProfilesData[profileId]?.sellingPrice) continue
        const sellingPrice = shareOf(price.sellingPrice)
        other.pProfilesData[profileId] = { ...price, ...other.pProfilesData[profileId], sellingPrice }
      }
    }
  }

  /** After a lost answer the line may have what was typed already: then only its number tells it. */
  const lineInForm = () =>
    lineNow(screen, asBegun) ??
    shownPurchase(screen).cart.find(({ item_id, line }) => line === asBegun?.line && item_id === asBegun.item_id)

  /** Takes only these fields from the answer, because the store server promises no others. */
  function show(answer: ReceiveData): void {
    const { amountDue, bReadyForCheckout, cart, discount, total, totalNoGlobalDiscount, totalNoTaxNoDiscount } = answer
    const changed = { amountDue, bReadyForCheckout, cart, discount, total, totalNoGlobalDiscount, totalNoTaxNoDiscount }
    const offered = amountDue ? { amount_tendered: roundTo(screen.decimalsLimit)(amountDue) } : {}
    shared.show({ ...shownPurchase(screen), ...changed, ...offered })
    screen.checkIfTaxChanged(cart)
  }

  /** The question about a warning is part of the turn: until it is answered, the cart is undecided. */
  async function save(edited: PurchaseLine, pressed: PurchaseLine | undefined): Promise<void> {
    const present = lineNow(screen, pressed)
    if (!present) throw IS_GONE
    const send = (line: PurchaseLine) =>
      receivingsServerApis.saveRecvItemEditApi(asSent({ ...line, line: present.line }))
    const { data: answer } = await send(edited)
    Object.assign(screen, { EditTrue: false, cartIndex: -1 })
    screen.CloseAddBatchModal()
    if (!answer.warning || (await screen.confirmStep(answer.warning, 'Warning')) || !asBegun) return show(answer)
    show((await send(asBegun)).data)
  }

  const members: LineEditKit = {
    EditTrue: false,
    cartIndex: -1,

    EditBatch(line) {
      begin(line)
      Object.assign(screen, { toggleCartVariable: 'purchaseMultipleUnits', toggleSubCart: String(line.unitId) })
      views.open('lineForm')
    },
    CloseAddBatchModal: () => views.close('lineForm'),
    mappRecvItemEdit: () =>
      screen.runAlone(async () => {
        if (!screen.batchStruct) return
        const present = lineInForm()
        if (!present) {
          screen.CloseAddBatchModal()
          return screen.showErrorPopUp(IS_GONE)
        }
        const line = { ...screen.batchStruct, line: present.line }
        if (boughtQuantity(screen, line.quantity ?? 0) > 0) {
          if (!line.multipleUnits) carryPrices(line)
          await screen.recvItemEdit(line)
        } else if (await screen.DeleteItemFromCart(line.line)) screen.CloseAddBatchModal()
      }),
    recvItemEdit(line) {
      const pressed = lineOf(screen, line.line)
      return shared.inTurn(() => purchaseWrites(screen, services).change(() => save(line, pressed)))
    },
    makeEditTrue(line, isEditing, index) {
      const { mrp, purchasePrice, sellingPrice } = line
      Object.assign(screen, { EditTrue: isEditing, cartIndex: index })
      Object.assign(begin(line), {
        mrp: roundFinely(mrp ?? 0),
        purchasePrice: roundFinely(purchasePrice ?? 0),
        sellingPrice: roundFinely(sellingPrice ?? 0)
      })
    },
    computeUnitPrices(line) {
      const { baseUnitId, unitId } = line
      const unitsInfo = utilsSvc.clone(line.unitsInfo)
      const { mrp, purchasePrice } = unitsInfo[unitId]
      for (const [id, unit] of Object.entries(unitsInfo)) {
        const count = commonControllerValidationSvc.getFactorAB(unitId, id, baseUnitId, unitsInfo)
        Object.assign(unit, { purchasePrice: purchasePrice / count, mrp: mrp / count })
      }
      return screen.recvItemEdit({ ...line, unitsInfo })
    }
  }
  Object.assign(screen, members)
}

/** An amount is sent as that off one unit. */
const asSent = (line: PurchaseLine): PurchaseLine =>
  line.discountBy === 'value' ? { ...line, discount: (line.discounted_price ?? 0) / line.quantity } : line
