import { expect, it, vi } from 'vitest'
import { guestSession } from '../../sessions'
import { defaultSettings } from '../../settings/defaultSettings'
import { printForPhone } from './printForPhone'

const TAKE_AWAY = { cart: [], print_after_sale: true, sale_id: 7, employee: 'Asha', transaction_time: '' }
const AT_TABLE = { ...TAKE_AWAY, tableNo: '12' }
const [RECEIPT, KOT] = ['printSalesReceipt', 'printKotReceipt']

it.each([
  ['take-away of a phone', 'MobileApp', TAKE_AWAY, {}, [RECEIPT, KOT]],
  ['take-away of a phone without a receipt', 'MobileApp', { ...TAKE_AWAY, print_after_sale: false }, {}, [KOT]],
  ['take-away of a phone that prints its receipts', 'MobileApp', TAKE_AWAY, { cloudPrintOnMobile: true }, [KOT]],
  ['take-away of a desktop, which prints for itself', 'DeskTopApp', TAKE_AWAY, {}, []],
  ['the bill of a table, whose KOTs were sent before', 'MobileApp', AT_TABLE, {}, [RECEIPT]]
])('%s', (_name, clientType, sale, changes, messages) => {
  const push = vi.fn()
  const settings = { ...defaultSettings('', 'restaurant'), ...changes }
  printForPhone({ push, settings, session: { ...guestSession(), clientType } }, sale)
  expect(push.mock.calls.map(([message]) => message as string)).toEqual(messages)
})
