/** A customer without a record: what is typed at checkout, kept over the screens of the sale. */
import type { Services } from '../../core/services'
import { inTurn } from '../../core/inTurn'
import { enterDetails } from './checkoutDetails'
import type { CartScreen } from './salesCartKit'

export interface WalkInKit {
  setInvoiceCustomerName(name: string): void
  /** A number that just one customer has puts that customer on the sale; the record then has a `person_id`. */
  setInvoiceCustomerNumber(number: string): Promise<void>
  /** A user of the marketplace, whose app has scanned the bill; without a number nobody. */
  setInvoiceQuorvId(quorvNumber?: string | number, nickName?: string, phone?: string): Promise<void>
  setChequeNo(text: string): void
  /** Empties the walk-in customer's fields, but only on this screen. */
  resetWalkInData(): void
}

const QUORV_NUMBER_LENGTHS = [6, 10]

export function installWalkIn(screen: CartScreen, services: Services): void {
  const { salesDataSvc } = services
  const typedNumbers = inTurn()

  async function followNumber(number: string): Promise<void> {
    enterDetails(screen, services, { invoiceCustomerNumber: number })
    const owners = number
      ? services.customerDataSvc.getAllCustomers().filter(({ phone_number }) => String(phone_number) === number)
      : []
    if (owners.length === 1) await screen.setCustomerdata(owners[0])
    else if (salesDataSvc.custTempInfoObj.getCusTempinfo().person_id) await screen.removeCustomer(number)
  }

  const members: WalkInKit = {
    setInvoiceCustomerName: name => enterDetails(screen, services, { invoiceCustomerName: name }),
    setInvoiceCustomerNumber: number => typedNumbers(() => followNumber(number)),
    async setInvoiceQuorvId(quorvNumber, nickName, phone) {
      const quorvId = String(quorvNumber ?? '')
      if (quorvId && !QUORV_NUMBER_LENGTHS.includes(quorvId.length)) return
      if (!(await screen.removeCustomer())) return
      salesDataSvc.custTempInfoObj.resetCusttempInfo()
      screen.resetWalkInData()
      enterDetails(screen, services, { quorvId })
      if (!quorvId) return
      const customer = await services.customerDataSvc.getCustomerByQuorvNumber(quorvId)
      // Nobody at the till has asked for this change, so the cart must show it.
      if (customer) return screen.setCustomerdata(customer).then(screen.initSalesCntlr)
      if (phone) await screen.setInvoiceCustomerNumber(phone)
      const name = nickName || (await services.quorvCommonSvc.getNickNameOfQuorvUser(quorvId))
      // A slow marketplace may answer when the next customer is being served.
      if (name && salesDataSvc.custTempInfoObj.getCusTempinfo().quorvId === quorvId) screen.setInvoiceCustomerName(name)
    },
    setChequeNo: text => void (salesDataSvc.custTempInfoObj.getCusTempinfo().chequeNo = text),
    resetWalkInData() {
      const record = screen.tmpInvoiceCustomerDetails
      Object.assign(
        record,
        { invoiceCustomerName: '', invoiceCustomerNumber: '' },
        record.wcInfo && { wcInfo: { name: '', phone_number: '' } }
      )
    }
  }
  Object.assign(screen, members)
}
