/** From a typed number to the bill: sales go by invoice number within a run of invoices, purchases by their id. */
import { ref, toRef } from 'vue'
import { isNoAnswer, NO_ANSWER } from '../../common/restClient'
import type { Services } from '../../core/services'
import type { FoundPurchase, FoundRecord } from '../../return-lookup/foundRecords'
import { foundBy } from '../../return-lookup/salesReturnsHelperSvc'
import type { ReturnLine, ReturnState } from '../../return-lookup/returnDataClass'
import { unitKey, unitsOf } from '../../return-lookup/stuckUnits'
import type { InvoiceCheckpoint } from '../../settings/sections/printSettings'
import { readPresent } from '../../store-link/databases/presentData'
import { billOf } from '../../transactions/documents/bill'
import { isSale, linesOf, personIdOf } from '../returnSides'
import type { ReturnKit } from './salesReturnCommonCnt'

type Id = number | string
type InvoiceRun = Partial<InvoiceCheckpoint>

export interface FindKit {
  saleIdForReturn: string
  /** The message line. */
  salesIdNotFound: string
  readonly t_Checkpoint: Id
  readonly invoiceCheckpointValue: InvoiceRun[]
  /** Of the found sale. */
  readonly curProfile?: number
  readonly interState: { label: string }

  /** `isPressed`: by Enter or the button; typing alone looks for nothing. */
  getSaleDataByIdFunc(id: Id | undefined, isPressed?: boolean): Promise<void>
  /**
   * Whether the shop still has the bill as it was found: somebody may have taken a payment for it, taken goods back, or
   * sold a phone that is to go back to its supplier. If not, this tells so and begins anew with the bill as it is now.
   */
  isBillAsFound(): Promise<boolean>
  /** Asks, and gives whether the return was given up. */
  clearCartPopup(): Promise<boolean>
  /** @unused The run of invoices is that of the settings, or of the prefix that was typed. */
  setInvoiceCheckpoint(checkpoint: Id): void
  /** @unused */
  clearInputIds(): void
  /** @unused The receipt of the bill with this number. */
  showRecipt(type: string, id?: Id): Promise<void>
  receiptIdCb(saleId: Id): Promise<void>
}

const REDEEMED = 'Redeemed Sale cannot be return'

export function installFind(screen: ReturnKit, services: Services, state: ReturnState): void {
  const { appState, salesReturnsHelperSvc, salesServerApis } = services
  const settings = () => appState.mergedConfigurationsData ?? {}
  const chosenCheckpoint = ref<Id>()
  const found = (): FoundRecord | undefined => state.returnData.resp[0]

  /** The prefix on a bill tells its run of invoices. It may be a number itself, so first the number counts as typed. */
  async function saleIdOf(typed: Id): Promise<number | undefined> {
    const { invoiceCheckpointValue: checkpoints, t_Checkpoint } = screen
    const own = checkpoints.filter(({ value }) => Number(value) === Number(t_Checkpoint))
    const named = [...own, ...checkpoints].filter(({ prefix }) => prefix)
    for (const { prefix, value: checkpoint = 1 } of [{ value: t_Checkpoint, prefix: '' }, ...named]) {
      const number = numberAfter(typed, prefix)
      if (!number) continue
      for (const isSecondTry of Number(checkpoint) === 1 ? [false, true] : [false]) {
        const lookup = await salesReturnsHelperSvc.getSalesId(number, checkpoint, checkpoints, isSecondTry)
        const [sale] = foundBy(lookup ?? [])
        if (sale) return sale.sale_id
      }
    }
  }

  async function findSale(typed: Id): Promise<FoundRecord | undefined> {
    const id = await saleIdOf(typed)
    return id ? (await screen.getSaleDataById(id))?.[0] : undefined
  }

  const readPurchase = async (id?: number): Promise<FoundRecord | undefined> =>
    id ? (await salesReturnsHelperSvc.getPurchaseDetails(id).catch(foundBy<[FoundPurchase]>))[0] : undefined

  const findPurchase = async (typed: Id): Promise<FoundRecord | undefined> =>
    (await readPurchase(numberAfter(typed))) ??
    (await readPurchase(numberAfter(typed, settings().invoiceDefaultCheckpoint?.recPrefix)))

  async function find(typed: Id): Promise<void> {
    // At once: lines that were chosen of the last bill during a slow search would vanish at its end.
    state.resetData()
    screen.salesIdNotFound = ''
    const bill = await (screen.returnType === 'sales' ? findSale : findPurchase)(typed)
    if (!bill) return errorResponse(typed)
    if (isSale(bill) && bill.sales_info.rmPnts) return errorResponse(typed, REDEEMED)
    show(bill)
  }

  function show(bill: FoundRecord): void {
    state.setSalesId(billOf(bill).id)
    state.setData({ resp: [bill], returnArray: [] })
    state.customerInfo = screen.side.personById(services, personIdOf(bill)) ?? ''
  }

  function errorResponse(id: Id, message = `${screen.side.typeWord} id ${id} doesn't exist. `): void {
    screen.salesIdNotFound = message
    state.resetData()
  }

  const members: Omit<FindKit, 'curProfile' | 'interState' | 't_Checkpoint' | 'invoiceCheckpointValue'> = {
    saleIdForReturn: '',
    salesIdNotFound: '',

    async getSaleDataByIdFunc(id, isPressed) {
      if (!id || Number(id) === 0 || !isPressed) return
      await screen.runAlone(async () => {
        if (!state.returnData.returnArray.length || (await screen.clearCartPopup())) await find(id)
      })
    },
    async isBillAsFound() {
      const { kind } = screen.side
      const { resp, returnArray } = state.returnData
      const [bill] = resp
      const present = await readPresent(services, books => salesReturnsHelperSvc.billIn(books, kind, billOf(bill).id))
      if (present && !isNewer(present, bill) && !hasStuckUnit(returnArray, present)) return true
      state.resetPaymentData()
      if (present) show(present)
      else state.resetData()
      screen.changeState(screen.stateArray.returnCart)
      screen.showErrorPopUp(
        present
          ? `This ${kind} or its goods have changed since it was looked up. Please choose again what goes back.`
          : `This ${kind} was rejected after it was looked up.`
      )
      return false
    },
    async clearCartPopup() {
      const isEasy = appState.mergedConfigurationsData?.easyProcess?.value
      const isGivenUp = isEasy || (await screen.confirmLoss('Do you want to abort this return', 'Abort return'))
      if (isGivenUp) state.resetData()
      return isGivenUp
    },
    setInvoiceCheckpoint: checkpoint => void (chosenCheckpoint.value = checkpoint),
    clearInputIds: () => void Object.assign(screen, { saleIdForReturn: '', salesIdNotFound: '' }),

    async showRecipt(type, id) {
      appState.bSendMail = false
      if (type === 'purchase') return screen.reprintPurchase(`receiving_${id}`)
      if (!id) return void (screen.salesIdNotFound = `Please Enter ${type} Id`)
      const saleId = await saleIdOf(id)
      return saleId ? screen.receiptIdCb(saleId) : errorResponse(id)
    },
    async receiptIdCb(saleId) {
      screen.salesIdNotFound = ''
      try {
        screen.showReceipt(await salesServerApis.rePrintSale({ saleId: `sale_${saleId}` }))
      } catch (error) {
        screen.showErrorPopUp(isNoAnswer(error) ? NO_ANSWER : 'Sale Id Is Not Found')
      }
    }
  }

  Object.assign(screen, members, {
    // The settings may come after the screen, and a number of the wrong run is another customer's bill.
    t_Checkpoint: toRef(() => chosenCheckpoint.value ?? settings().invoiceCurrentCheckpoint ?? 1),
    invoiceCheckpointValue: toRef(() => [
      { ...settings().invoiceDefaultCheckpoint, value: 1 },
      ...(settings().invoiceCheckpointValue ?? [])
    ]),
    curProfile: toRef(() => profileOf(found())),
    interState: toRef(() => ({ label: isInterstate(found()) ? '(Interstate)' : '(Intrastate/Local)' }))
  })
}

/** "007" is invoice 7, and so is "INV7". */
function numberAfter(typed: Id, prefix = ''): number | undefined {
  const text = String(typed).trim()
  const isNamed = text.toLowerCase().startsWith(prefix.toLowerCase())
  return (isNamed && Number(text.slice(prefix.length))) || undefined
}

/** A revision begins with its number. On a bad network this may be the device's copy, and older than what was found. */
const isNewer = (present: FoundRecord, found: FoundRecord) => parseInt(present._rev ?? '') > parseInt(found._rev ?? '')

/** Others of the bill may be sold meanwhile: a shop does not stand still for a return. */
function hasStuckUnit(chosen: ReturnLine[], present: FoundRecord): boolean {
  const stuck = new Set(linesOf(present).flatMap(({ stuckUnits = [] }) => stuckUnits.map(unitKey)))
  return chosen.flatMap(unitsOf).some(unit => stuck.has(unitKey(unit)))
}

const profileOf = (found?: FoundRecord) => (found && isSale(found) ? found.sales_info.pProfileId : undefined)

const isInterstate = (found?: FoundRecord) => found && !isSale(found) && found.receivings_info.interState
