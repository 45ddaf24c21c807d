/** Whether a sale goes into another state, and where to. */
import type { Services } from '../../core/services'
import type { GstUtils } from '../../common/gstUtils'
import type { DispatchAddress } from '../checkoutRecord'
import type { ServerSale } from '../serverSale'
import type { CartScreen } from './salesCartKit'

type PaymentSection = 'showAdvance' | 'showAddress' | 'showBasic'

export interface DispatchKit {
  showAdvance: boolean
  showAddress: boolean
  showBasic: boolean
  /** Label to `bLocalTax`. */
  salesDispatchOption: Record<'Local' | 'Interstate', boolean>
  stateList: ReturnType<GstUtils['getStateList']>

  /** Makes it a local or an interstate sale. */
  changeDispatchAddress(bLocalTax: boolean): Promise<void>
  setLocalResponse(answer?: unknown): void
  /** Opens the section, or closes it when it is open. At most one is. */
  toggelGroup(section: PaymentSection): void
  /** Without arguments it takes what was typed. */
  saveAddress(address?: string, pin?: string | number): void
  resetAddress(): void
}

export function installDispatchAddress(screen: CartScreen, services: Services): void {
  const { appState, gstUtils } = services
  appState.sales_address ??= {}

  const members: DispatchKit = {
    showAdvance: false,
    showAddress: false,
    showBasic: false,
    salesDispatchOption: { Local: true, Interstate: false },
    stateList: gstUtils.getStateList(),

    async changeDispatchAddress(bLocalTax) {
      await screen.changeSale(async () => screen.setLocalResponse(await sendKind(screen, services, bLocalTax)))
    },
    setLocalResponse: () =>
      screen.toggelGroup(screen.serverSalesDataClone.salesData.bLocalTax ? 'showBasic' : 'showAddress'),
    toggelGroup(section) {
      // The form opens with the address that checkout would send.
      if (section === 'showAddress' && !screen.showAddress) offerCustomersAddress(screen, services)
      showSection(screen, section, !screen[section])
    },
    saveAddress(address = appState.sales_address?.shippingAddress, pin = appState.sales_address?.pin_code) {
      Object.assign(screen.tmpInvoiceCustomerDetails, {
        shippingDetails: { address, pin },
        state_name: appState.sales_address?.state_name
      })
    },
    resetAddress: () => void (appState.sales_address = { shippingAddress: '', state_name: '', pin_code: '' })
  }
  Object.assign(screen, members)
}

/** For `changeSale`. The answer is no sale, so the one on show follows here. */
export async function sendKind(
  screen: CartScreen,
  { salesServerApis }: Services,
  bLocalTax: boolean
): Promise<unknown> {
  const answer = await salesServerApis.setLocalTax({ bLocalTax })
  screen.serverSalesDataClone.salesData.bLocalTax = bLocalTax
  return answer
}

function showSection(screen: CartScreen, section: PaymentSection, isShown: boolean): void {
  Object.assign(screen, { showAdvance: false, showAddress: false, showBasic: false, [section]: isShown })
  if (screen.showBasic) screen.focusOn('payment')
}

const isEmpty = ({ pin_code, shippingAddress, state_name }: DispatchAddress) =>
  !shippingAddress && !pin_code && !state_name

function offerCustomersAddress(screen: CartScreen, { appState }: Services): void {
  const address = (appState.sales_address ??= {})
  const sale = screen.serverSalesDataClone.salesData
  if (sale.customer_id && isEmpty(address)) takeCustomersAddress(address, sale)
  if (!isEmpty(address)) screen.saveAddress()
}

/**
 * Checkout sends the address that stands in the record of its screen. It was typed on another
 * screen, so it is kept application-wide and put there with each answer. The store server knows it
 * of parked sales only: a sale that comes back after a reload has none, and checkout asks for it.
 */
export function followDispatchAddress(
  screen: CartScreen,
  { appState }: Services,
  sale: ServerSale,
  before: ServerSale
): void {
  const address = (appState.sales_address ??= {})
  if ((sale.shippingDetails?.pin || sale.state_name) && isEmpty(address)) void takeStoredAddress(screen, address, sale)
  if (sale.bLocalTax) return
  const hasOtherCustomer = !before.bLocalTax && sale.customer_id !== before.customer_id
  if (sale.customer_id && hasOtherCustomer) takeCustomersAddress(address, sale, before.customer_id)
  if (!isEmpty(address)) screen.saveAddress()
}

/** What was typed before the sale had a customer stays, when the customer's record has no address. */
export function takeCustomersAddress(address: DispatchAddress, sale: ServerSale, customerBefore?: number): void {
  if (!isEmpty(address) && !customerBefore && !sale.customer_address && !sale.pincode) return
  Object.assign(address, {
    shippingAddress: sale.customer_address,
    state_name: sale.cust_state_name,
    pin_code: sale.pincode
  })
}

async function takeStoredAddress(screen: CartScreen, address: DispatchAddress, sale: ServerSale): Promise<void> {
  const { address: shippingAddress, pin: pin_code } = sale.shippingDetails ?? {}
  Object.assign(address, { shippingAddress, pin_code, state_name: sale.state_name })
  // The store server opens a stored sale without its kind.
  await screen.changeDispatchAddress(sale.bLocalTax)
  showSection(screen, 'showBasic', true)
}
