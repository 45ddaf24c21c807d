/**
 * Other screens send the user here to pick a customer. Each sets its flag before; the pick is
 * handed over, and the user is back where the customer was needed.
 */
import type { AppState } from '../../core/appState'
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import { fullName } from '../../people/fullName'
import type { ListedPerson } from '../../people/personDirectory'
import type { CustomerDocument } from '../customerRecords'
import type { CustomersScreen } from '../CustomersCntrlr'
import { NOT_READABLE } from '../form/customerForm'

declare module '../../core/appState' {
  interface AppState {
    /** The customers screen picks the customer of the table order being taken, or the one who pays dues. */
    isAddCustomer4Orders?: boolean
    isAddCustomer2Payment?: boolean
    /** The payments view opens with the picked customer. */
    isViewPayment?: boolean
    /** The customer just picked for the table order. */
    custName4order?: string
    iscust4orderChanged?: boolean
  }
}

interface PaymentsKeeper {
  paymentsControllerCommonSvc?: { setCustomerDetails(personId: number, customer: CustomerDocument): void }
}

type PickFlag = 'isAddCustomer2Sale' | 'isAddCustomer2Payment' | 'isAddCustomer4Orders'

export interface CustomerPick {
  text: string
  pick(customer: ListedPerson): Promise<void>
}

export interface CustomerPicksKit {
  /** What a customer may be picked for; none while the user only looks. */
  picks: CustomerPick[]
  /** For a tap or Enter: picks the customer, or opens who is only looked at. */
  chooseCustomer(customer: ListedPerson): Promise<void>
}

/** A flag left by a pick that was given up counts only on the way from these screens. */
const ASKED_BY: Record<PickFlag, readonly StateName[]> = {
  isAddCustomer2Sale: [
    'app.abstractSales',
    'app.sales',
    'app.cart',
    'app.takeAway',
    'app.takeOrder',
    'app.restaurantCart',
    'app.payment',
    'app.checkOut'
  ],
  isAddCustomer2Payment: ['app.payments', 'app.paymentsView'],
  isAddCustomer4Orders: ['app.takeOrder', 'app.restaurantCart', 'app.restaurantpayment', 'app.restaurantcheckOut']
}

const FLAGS = Object.keys(ASKED_BY) as PickFlag[]

function forgetOldPicks(app: AppState): void {
  for (const flag of FLAGS) {
    app[flag] = app[flag] === true && ASKED_BY[flag].includes(app.previousState as StateName)
  }
}

export function installCustomerPicks(screen: CustomersScreen, services: Services): void {
  const { appState, customerDataSvc, customersServerApis, navHandler, salesServerApis } = services

  async function readCustomer({ _id }: ListedPerson): Promise<CustomerDocument> {
    const customer = await customerDataSvc.getFullCustomerDoc(_id)
    if (!customer.person_id) throw NOT_READABLE
    return customer as CustomerDocument
  }

  async function addCustomer2Sale(customer: ListedPerson): Promise<void> {
    if (appState.g_paymentType === 'Sale on credit' && !(await readCustomer(customer)).allow_credit) {
      const reason = `Sale on Credit is not allowed for ${fullName(customer)}. Please update the credit details and try again. `
      return screen.showErrorPopUp(reason, 'ERROR')
    }
    const sale = await salesServerApis.addCustomer2SaleApi({ customer_id: customer.person_id })
    if (typeof sale === 'string') throw sale
    appState.isAddCustomer2Sale = false
    navHandler.pop()
  }

  async function addCustomer2Payments(customer: ListedPerson): Promise<void> {
    const payer = await readCustomer(customer)
    ;(services as Services & PaymentsKeeper).paymentsControllerCommonSvc?.setCustomerDetails(payer.person_id, payer)
    appState.isViewPayment = true
    navHandler.push('app.paymentsView')
  }

  async function addCustomer4Orders(customer: ListedPerson): Promise<void> {
    const { currentTableNo, currentTableOrder } = appState
    const order =
      currentTableNo && currentTableOrder ? { table_no: currentTableNo, order_no: currentTableOrder.order_no } : {}
    await customersServerApis.addCustomer2OrdersApi({ ...order, customer_id: customer.person_id })
    if (currentTableOrder) currentTableOrder.customer_id = customer.person_id
    Object.assign(appState, { custName4order: fullName(customer), iscust4orderChanged: true })
    for (const flag of FLAGS) appState[flag] = false
    navHandler.pop()
  }

  const ways: Record<PickFlag, [text: string, handOver: (customer: ListedPerson) => Promise<void>]> = {
    isAddCustomer2Sale: ['Add to Sale', addCustomer2Sale],
    isAddCustomer2Payment: ['Add to Payment', addCustomer2Payments],
    isAddCustomer4Orders: ['Add Customer to Order', addCustomer4Orders]
  }

  forgetOldPicks(appState)
  screen.picks = FLAGS.filter(flag => appState[flag]).map(flag => {
    const [text, handOver] = ways[flag]
    return { text, pick: customer => screen.runAlone(() => handOver(customer)) }
  })
  screen.chooseCustomer = customer => (screen.picks[0]?.pick ?? screen.showCustomerDetails)(customer)
}
