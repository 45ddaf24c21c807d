/** The one call of a return, and its receipt. */
import { billText } from '../../common/billTexts'
import { toRef } from 'vue'
import type { Services } from '../../core/services'
import { bookOnce, mayBeBooked, type Counter } from '../../cart/bookOnce'
import { completionMark } from '../../cart/completionMark'
import type { ReturnState } from '../../return-lookup/returnDataClass'
import { getSalesReturnDoc, type ReturnRequest } from './returnRequest'
import type { ReturnKit } from './salesReturnCommonCnt'

/** The records of a return that is stored. The return state has new ones by then. */
export type CompletedReturn = Pick<ReturnState, 'returnData' | 'paymentData' | 'customerInfo'> & {
  comment: string
  time: number
}

export interface CompletionKit {
  comment: string
  /** True while "Check Out" waits for a comment. */
  readonly commentInmput: boolean
  print_after_sale: boolean
  /** The request that was built last. */
  saleReturnDoc?: ReturnRequest
  completedReturn?: CompletedReturn

  assignComment(comment?: string): void
  completePayments(comment: string): Promise<void>
  showrecipteForPrint(): void
  closerecipteForPrint(): void
}

export function installCompletion(screen: ReturnKit, services: Services, state: ReturnState): void {
  const { modalViews, navHandler, salesReturnsHelperSvc, utilsSvc } = services
  const { side } = screen
  const receipt = modalViews.create('SalesReturns/returnsReceipt', screen)
  void completionMark(services, 'return').tellIfLeft(screen)

  /**
   * A return that has come to the bill since it was looked up, with this comment and total, is this one. The total may be
   * stored as it was before it was rounded off.
   */
  function counterOf({ comment, total }: ReturnRequest): Counter {
    const [{ _id = '', mods: known = [] }] = state.returnData.resp
    const stored = billText(comment.trim())
    return async books =>
      (await salesReturnsHelperSvc.returnsOf([_id], side.kind, books)).filter(
        ({ id, info }) => !known.includes(Number(id)) && Math.abs(info.total - total) < 1 && info.comment === stored
      ).length
  }

  function completeReturn(request: ReturnRequest): Promise<void> {
    const { customerInfo, paymentData, returnData } = state
    return bookOnce(services, {
      kind: 'return',
      amount: services.displayFilters.money(request.total),
      send: () => side.send(services, request),
      count: counterOf(request),
      doubt: state,
      remedy: side.remedy,
      onStored({ isAsSent }) {
        screen.completedReturn = { customerInfo, paymentData, returnData, comment: request.comment, time: Date.now() }
        state.resetData()
        if (isAsSent) screen.showrecipteForPrint()
        else navHandler.goToRoot()
      }
    })
  }

  const members: Omit<CompletionKit, 'commentInmput'> = {
    comment: '',
    print_after_sale: false,

    assignComment: (comment = '') => void (screen.comment = comment),
    completePayments: comment =>
      screen.runAlone(async () => {
        if (!state.returnData.returnArray.length) return
        if (!(await mayBeBooked(state)) && !(await screen.isBillAsFound())) return
        // The session has ended meanwhile, and the return with it.
        if (!state.returnData.newCart) return
        screen.saleReturnDoc = utilsSvc.clone(getSalesReturnDoc(state, comment))
        await completeReturn(screen.saleReturnDoc)
      }, 'Storing the return...'),
    showrecipteForPrint: () => receipt.show(),
    closerecipteForPrint() {
      receipt.hide()
      navHandler.goToRoot()
    }
  }
  Object.assign(screen, members, { commentInmput: toRef(() => screen.EnableComment || !screen.comment.trim()) })
}
