// @vitest-environment happy-dom
import { Quasar } from 'quasar'
import { createApp, h, nextTick, reactive } from 'vue'
import { expect, it, vi } from 'vitest'
import { createTestServices } from '../../../../test/harness/testServices'
import { newSale, type SaleLine } from '../../../../store-server/sales/openSale/openSale'
import { saleAnswer } from '../../../../store-server/sales/openSale/saleAnswer'
import { defaultSettings } from '../../../../store-server/settings/defaultSettings'
import { provideScreen, SERVICES } from '../../../core/useScreen'
import type { ReceiptHost } from '../../receipt/receiptHost'
import type { ReceiptSale } from '../../receipt/receiptSale'
import receipt from './receipt.vue'

const settings = { ...defaultSettings('Green Basket'), cloudPrintOnMobile: false }

/** As the store server works it out. */
function paidSale(): ReceiptSale {
  const line = (name: string, quantity: number, price: number, percent: number) =>
    ({
      name,
      quantity,
      unit: 'Nos',
      price,
      taxes: percent ? [{ name: 'GST', percent }] : [],
      bSPTaxInclusive: false,
      discount: 0
    }) as Partial<SaleLine> as SaleLine
  const lines = [line('Tea', 2, 100, 18), line('Salt <fine>', 1, 20, 0)]
  return saleAnswer({ ...newSale(), lines, payments: [{ payment_type: 'Cash', payment_amount: 300 }] }, settings)
}

it('shows a sale by the settings of a new shop, until it has faded out', async () => {
  const services = createTestServices()
  Object.assign(services.appState, {
    appType: 'retail',
    ConfigurationsData: settings,
    mergedConfigurationsData: settings
  })
  const screen = reactive<ReceiptHost>({
    serverSalesDataClone: { salesData: paidSale() },
    closeReceipt: vi.fn(() => void (screen.serverSalesDataClone = {}))
  })
  services.receiptCommon.receiptCommonFunc(screen)
  document.body.innerHTML = '<div id="app"></div>'
  createApp({ setup: () => (provideScreen(screen), () => h(receipt)) })
    .provide(SERVICES, services)
    .use(Quasar, {})
    .mount('#app')

  const paper = document.querySelector('#receipt_wrapper')!
  const summary = [...paper.querySelectorAll('.sale-summary tr')].map(row => row.textContent)
  const table = () =>
    [...paper.querySelectorAll('.items tr:not(.name-row)')].map(row =>
      [...row.children].map(cell => cell.textContent?.trim())
    )
  const sold = [
    ['S.No.', 'Item', 'Quantity', 'Unit', 'Price', 'CGST', 'SGST', 'Discount %', 'Net Total'],
    ['1.', 'Tea', '2', 'Nos', '100', '18 (9%)', '18 (9%)', '0', '236'],
    ['2.', 'Salt <fine>', '1', 'Nos', '20', '', '', '0', '20'],
    ['', 'Grand Total', '3', '', '', '', '', '', '256']
  ]
  expect(table()).toEqual(sold)
  expect(summary).toEqual([
    'Total Tax: 36',
    'Invoice Total: 256',
    'Invoice Total in words: Two Hundred and Fifty Six Only',
    'By Cash: 300',
    'Change Due: 44'
  ])
  // Printing by a button is a choice of the shop.
  expect([...document.querySelectorAll('button')].map(button => button.getAttribute('aria-label'))).toEqual(['Close'])

  document.querySelector<HTMLElement>('button')!.click()
  await nextTick()
  expect(screen.closeReceipt).toHaveBeenCalledOnce()
  expect(table()).toEqual(sold)
})
