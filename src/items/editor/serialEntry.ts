/** Typing serialised units, one at a time or in a grid, and the first units of a new item. */
import { nextTick } from 'vue'
import type { Services } from '../../core/services'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonUtils, UniqueDetails } from '../../common/screenKit'
import type { ItemForm } from './records'
import type { VariantsHost } from './variants'

/** One unit being typed: the names of its IMEI slots, and each number under its slot's name. */
export interface TypedUnit {
  serialnumber?: string
  imeiNumbers: string[]
  [slot: `imei${number}`]: string | undefined
}

/** Whose list a grid fills: the new item's, a batch's or a purchase line's. */
export type GridKind = 'newItem' | 'sUpdate' | 'sPurchase'

export interface SerialEntryKit {
  imei_numbers: TypedUnit
  showUniqueDetailsForm: boolean
  imeiModal?: ModalView

  /** Empties `imei_numbers` and gives it so many slots. */
  addIMEINumber(count?: number): void
  /** The unit has been added. What was scanned into its fields meanwhile stays there. */
  clearUnit(added: TypedUnit): void
  /** Runs `onFree` when the store server knows none of the unit's numbers. */
  validateUniqueDetails(typed: TypedUnit, imeiCount: number, onFree: (typed: TypedUnit) => unknown): Promise<void>
  /** Makes the list so many empty rows. */
  setUniqueNumbersLength(count: number | undefined, isStockUpdate?: boolean, isPurchase?: boolean): void
  removeUniqueItemRow(position: number, kind: GridKind): void

  openImEINumberModal(): Promise<void>
  /** @unused */
  imeiNumberValidateor(typed: TypedUnit): Promise<void>
  saveIMEINumber(typed: TypedUnit): void
  /** @unused */
  removeIMEINumber(position: number): void
  finishUniqueNumbers(): void
  confirmCloseNewItemUniqueDetails(): void
  closeIMEIModal(): void
}

export interface SerialEntryHost extends VariantsHost, SerialEntryKit {
  newAddedIMEInumbers4Batch: UniqueDetails[]
  /** Of the purchase screens. */
  item2Purchase?: Pick<ItemForm, 'is_serialized' | 'imeiCount'>
  newAdded2PurchaseIMEInumbers4Batch?: UniqueDetails[]
}

export const MOST_GRID_ROWS = 100
/** After this time the window with the question has closed, and has put the focus back to where it was before. */
const REFOCUS_DELAY_MS = 1000

const slotsOf = (count = 0) => Array.from({ length: count }, (_, at) => `imei${at + 1}` as const)

export const unitOf = (typed: TypedUnit, imeiCount = typed.imeiNumbers.length): UniqueDetails => ({
  serialnumber: typed.serialnumber ?? '',
  imeiNumbers: slotsOf(imeiCount).map(slot => typed[slot] ?? '')
})

/** Asks first when units would be lost. */
export function afterDropping(screen: SerialEntryHost, units: UniqueDetails[], proceed: () => void): void {
  function drop(): void {
    units.length = 0
    proceed()
  }
  if (units.length) screen.confirmPopup('This will clear all the data entered!!', 'Warning', drop)
  else proceed()
}

const WAS_SOLD =
  'The shop has sold it before. If a customer brings it back, press Cancel and take it back under "Sale Returns": ' +
  'once it is new stock, its sale can’t be returned any more.'

/** Numbers that are in stock are refused before; those of sold units may come in again, after a question. */
export async function mayBeNewStock(
  screen: Pick<SerialEntryHost, 'confirmLoss'>,
  { itemsServerApis, loggerSvc }: Services,
  units: readonly UniqueDetails[]
): Promise<boolean> {
  try {
    const answer = await itemsServerApis.validateBulkUniqueDetails({ uids: [...units], bIncludeSold: true })
    return answer === true || (await screen.confirmLoss(`${answer}\n${WAS_SOLD}`, 'Sold before'))
  } catch (error) {
    // Nobody has to ask: the store server looks at the numbers again when it stores the goods.
    loggerSvc.error(error)
    return true
  }
}

export function installSerialEntry(screen: SerialEntryHost, commonUtils: CommonUtils, services: Services): void {
  const { commonControllerValidationSvc, itemsServerApis, utilsSvc } = services
  const firstStock = () => (screen.ItemStruct.initialStock ??= {})
  const firstUnits = () => {
    firstStock().uniqueDetails ??= []
    return firstStock().uniqueDetails ?? []
  }
  const countFirstUnits = () => void (firstStock().quantity = firstUnits().length)

  function gridOf(kind: GridKind): { item?: ItemForm; units: UniqueDetails[] } {
    if (kind === 'sUpdate') return { item: screen.myItem, units: screen.newAddedIMEInumbers4Batch }
    if (kind === 'newItem') return { item: screen.ItemStruct, units: firstUnits() }
    screen.newAdded2PurchaseIMEInumbers4Batch ??= []
    return { item: screen.item2Purchase, units: screen.newAdded2PurchaseIMEInumbers4Batch }
  }

  const members: SerialEntryKit = {
    imei_numbers: { serialnumber: '', imeiNumbers: [] },
    showUniqueDetailsForm: false,

    addIMEINumber: count => void (screen.imei_numbers = { serialnumber: '', imeiNumbers: slotsOf(count) }),
    clearUnit(added) {
      const typed = screen.imei_numbers
      for (const field of ['serialnumber', ...slotsOf(added.imeiNumbers.length)] as const)
        if (typed[field] === added[field]) typed[field] = ''
    },
    async validateUniqueDetails(typed, imeiCount, onFree) {
      const { serialnumber, imeiNumbers } = unitOf(typed, imeiCount)
      try {
        const answer = await itemsServerApis.validateUniqueDetails([serialnumber, ...imeiNumbers])
        if (answer === true) onFree(typed)
        else screen.showErrorPopUp(answer)
      } catch (error) {
        screen.handleError(error)
      }
    },
    setUniqueNumbersLength(count, isStockUpdate, isPurchase) {
      if (!count || count < 1 || count > MOST_GRID_ROWS) return
      screen.showUniqueDetailsForm = true
      const { item, units } = gridOf(isStockUpdate ? 'sUpdate' : isPurchase ? 'sPurchase' : 'newItem')
      const emptyRow = () => ({ serialnumber: '', imeiNumbers: slotsOf(item?.imeiCount).map(() => '') })
      afterDropping(screen, units, () => {
        units.push(...Array.from({ length: count }, emptyRow))
        focusGrid(item?.is_serialized ? 'serialnumber_0' : 'imeiNumber_0')
      })
    },
    removeUniqueItemRow: (position, kind) => void gridOf(kind).units.splice(position, 1),

    async openImEINumberModal() {
      const item = screen.ItemStruct
      if (!item.imei) item.imeiCount = 0
      screen.addIMEINumber(item.imeiCount)
      if (item.imei || item.is_serialized)
        screen.imeiModal = await commonUtils.createModalInstance(
          'Common/uniqueDetailsForm',
          '',
          screen,
          screen.imeiModal
        )
    },
    imeiNumberValidateor: typed =>
      screen.validateUniqueDetails(typed, screen.ItemStruct.imeiCount ?? 0, screen.saveIMEINumber),
    saveIMEINumber(typed) {
      const unit = unitOf(typed)
      const { itemExists, message } = commonControllerValidationSvc.checkIfDuplicateItemEntry(unit, firstUnits())
      if (itemExists) return screen.showErrorPopUp(message)
      firstUnits().push(unit)
      screen.clearUnit(typed)
      countFirstUnits()
    },
    removeIMEINumber(position) {
      firstUnits().splice(position, 1)
      countFirstUnits()
    },
    finishUniqueNumbers() {
      const units = firstUnits()
      if (screen.ItemStruct.hasVariants)
        Object.assign(screen.newVal, { uniqueDetails: utilsSvc.clone(units), quantity: units.length })
      if (screen.checkIfDuplicateUID(units, screen.attributeOptionsArray)) return
      if (!units.length) return screen.closeIMEIModal()
      screen.validateUniqueNumberEntries(units, false, async () => {
        if (await mayBeNewStock(screen, services, units)) screen.closeIMEIModal()
      })
    },
    confirmCloseNewItemUniqueDetails() {
      const hadUnits = firstUnits().length > 0
      afterDropping(screen, firstUnits(), () => {
        if (hadUnits) Object.assign(screen.newVal, { uniqueDetails: [], quantity: 0 })
        screen.closeIMEIModal()
      })
    },
    closeIMEIModal() {
      countFirstUnits()
      screen.imeiModal?.remove()
    }
  }
  Object.assign(screen, members)
}

/** Focuses the first field at once, for a scanner, and again later, unless somebody is typing in the grid by then. */
function focusGrid(firstFieldId: string): void {
  function focus(): void {
    const page = globalThis.document as Document | undefined
    if (!page?.activeElement?.closest('.unique-number-field, #finishAddImeiBtn, [role=alertdialog]'))
      page?.getElementById(firstFieldId)?.focus()
  }
  void nextTick(focus)
  setTimeout(focus, REFOCUS_DELAY_MS)
}
