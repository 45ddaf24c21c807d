/** A stored sale that a report hands over to be changed: it becomes the sale in progress. */
import type { Services } from '../../core/services'
import type { FoundSale } from '../../return-lookup/foundRecords'
import { foundBy } from '../../return-lookup/salesReturnsHelperSvc'
import { creditIn } from '../../transactions/money/settlement'
import { CUSTOMERS } from '../../credit/creditSides'
import type { CartScreen } from './salesCartKit'
import { showOtherSale } from './showAnswer'

export interface StoredSaleKit {
  sale_data?: FoundSale[]
  /** The stored sale's records, for a return; none when it is missing or rejected. */
  getSaleDataById(saleId: number | string): Promise<FoundSale[] | undefined>
}

export function installStoredSale(screen: StoredSaleKit, services: Services): void {
  screen.getSaleDataById = async sale_id => {
    const details = await services.salesReturnsDataSvc.getSaleDataById({ sale_id, queryItems: false })
    screen.sale_data = foundBy(details)[0]
    return screen.sale_data
  }
}

export async function openStoredSale(screen: CartScreen, services: Services): Promise<void> {
  const { appState, navHandler, salesServerApis } = services
  const { sale_id = '', num = 0, prefix = '', invoiceCheckpoint = 0 } = appState.editSalesInfo ?? {}
  // At once, so that no answer that comes meanwhile asks for it again.
  appState.editSales = false
  async function open() {
    const answer = await salesServerApis.initEditSale({ saleId: sale_id, num, prefix, invoiceCheckpoint })
    if (typeof answer !== 'string')
      Object.assign(appState, {
        editSaleCredit: creditIn(answer.payments, CUSTOMERS),
        editSaleDebtor: answer.customer_id
      })
    return answer
  }
  if (await showOtherSale(screen, services, open)) return
  endSaleEdit(services)
  // The cart that was open before is open still.
  await screen.initSalesCntlr()
  navHandler.pop()
}

/** The next sale is a new one. */
export function endSaleEdit({ appState }: Services): void {
  Object.assign(appState, { editSaleCredit: 0, editSaleDebtor: undefined, sale_id: null, editSalesInfo: {} })
}
