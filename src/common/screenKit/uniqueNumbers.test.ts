import { reactive } from 'vue'
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { startStoreServer, type StoreServer } from '../../../store-server/storeServer'
import { linkToShop, logIn } from '../../../test/harness/linkToShop'
import { createTestServices } from '../../../test/harness/testServices'
import type { CommonValidationKit } from '.'
import { checkIfDuplicateItemEntry, repeatText } from './uniqueNumbers'

const unit = (serialnumber: string, ...imeiNumbers: string[]) => ({ serialnumber, imeiNumbers })

it.each([
  ['all differ', [unit('A', '1'), unit('B', '2'), unit('', '3'), unit('')], ''],
  ['serial numbers', [unit('A'), unit('A'), unit('A')], ' Duplicate Serial Numbers:A, A, '],
  ['IMEI numbers', [unit('A', '1'), unit('B', '1')], '\n Duplicate IMEI numbe: 1, '],
  ['one name space for both', [unit('A', '1'), unit('1')], ' Duplicate Serial Numbers:1, ']
])('repeats in a batch: %s', (_case, entries, text) => {
  expect(repeatText(entries)).toBe(text)
  expect(
    repeatText(entries.slice(0, 1), [
      { uniqueDetails: entries.slice(1, 2) },
      { uniqueDetails: { x: entries[2] ?? unit('') } }
    ])
  ).toBe(text)
})

it.each([
  ['an IMEI number at any depth', [[{ info: unit('B', '1') }], [], undefined], true],
  ['a plain list of numbers', [[], [], ['1']], true],
  ['bookkeeping of the screen', [[{ $index: '1' }], [{ ...unit('B'), $$key: '1' }]], false],
  ['a number that is kept as one', [[{ imeiNumbers: [1] }]], true],
  ['the empty serial number', [[unit('')]], false]
])('a new entry against the lists: %s', (_case, lists, itemExists) => {
  const message = itemExists ? 'Item you are trying to add is already added' : ''
  expect(checkIfDuplicateItemEntry(unit('', '1'), ...lists)).toEqual({ itemExists, message })
})

describe('a form with serialised units', () => {
  let shop: StoreServer
  const services = createTestServices()
  const screen = reactive({} as CommonValidationKit)
  const shown = () => services.popups.open.map(({ title, text }) => [title, text])
  const close = () => [...services.popups.open].forEach(popup => popup.choose('Close'))

  beforeAll(async () => {
    const stock = {
      id_1_batch_1: { quantity: 1, uniqueDetails: { 1: { itemAvailable: true, sold: false, info: unit('A', '1') } } }
    }
    const inventory = { _id: 'inventory_1', stock }
    shop = await startStoreServer({ data: { maindb: [inventory] } })
    await linkToShop(services, shop)
    await logIn(services)
    services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  })
  afterAll(async () => {
    await services.appLifetime.stop()
    await shop.close()
  })

  it('warns while an IMEI number is typed twice', () => {
    const slots = { imeiNumbers: ['imei1', 'imei2', 'imei3'], imei1: '123', imei2: '', imei3: '123' }
    screen.checkForDuplicateIMEI(slots)
    expect(screen.hasDuplicate).toBe(true)
    expect(shown()).toEqual([['Warning', 'You have entered duplicate IMEI number, enter unique number']])
    close()
    screen.checkForDuplicateIMEI({ ...slots, imei3: '124' })
    expect(screen.hasDuplicate).toBe(false)
  })

  it('goes on only when the store server knows none of the numbers', async () => {
    const onFree = vi.fn()
    screen.validateUniqueNumberEntries([unit('B', '2')], false, onFree)
    await vi.waitFor(() => expect(onFree).toHaveBeenCalledWith())
    screen.validateUniqueNumberEntries([unit('A', '2')], false, onFree)
    await vi.waitFor(() => expect(shown()).toEqual([['Error', 'In use already: A']]))
    expect(onFree).toHaveBeenCalledTimes(1)
    close()
  })
})

it('a failed check of a number is told', async () => {
  const { commonControllerValidationSvc, popups } = createTestServices()
  const screen = {} as CommonValidationKit
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  screen.validateSingleUniqueNumber('2', false, 1, false)
  await vi.waitFor(() => expect(popups.open[0]?.text).toBe('Server is not Connected'))
})
