/*
 * Scans codes at a till whose lists still lack their items, and checks where those codes end up:
 * in the cart once the items arrive, or in a message when the wait runs out or the cashier has
 * left. The setup marks two stored items as deleted and makes the lists count as still coming. The
 * arrival of the items themselves is then what ends the wait early.
 */
import { expect, it, vi } from 'vitest'
import { noteFault } from '../../test/harness/faults'
import { serverForTests } from '../../test/harness/openScreen'
import { openTill } from '../../test/harness/openTill'
import { waitUntil } from '../../test/harness/patience'

const shop = serverForTests({ plain: noteFault })

/** A till whose lists are not whole: two of the goods are missing until `bring` is called. */
async function earlyTill() {
  const till = await openTill({ shop })
  const { maindb } = shop.server.databases
  const missing = await Promise.all([0, 1].map(index => maindb.get(`item_${till.goods[index].id}`)))
  const mark = async (deleted?: string) => {
    // The document is read anew for each put, because the first marking has already changed its
    // revision by the time `bring` runs. `mark()` passes undefined and so takes the mark off
    // again.
    for (const { _id } of missing) await maindb.put({ ...(await maindb.get(_id)), deleted })
    await till.caughtUp()
  }
  await mark('1')
  vi.spyOn(till.services.pouchPreChangesHelper, 'areListsComing').mockReturnValue(true)
  return { ...till, bring: () => mark() }
}

it('adds what was scanned before its item came, and lets nobody pay meanwhile', async () => {
  const { bring, goods, sale, scan, screen, services } = await earlyTill()
  await scan(2)
  for (const index of [0, 1, 0]) screen.codeScanned(goods[index].code)
  screen.quickPay()
  expect(services.popups.open).toEqual([])

  screen.itemSearchObject.itemSearch = '890'
  await bring()
  await waitUntil('all four are in the cart', () => screen.serverSalesDataClone.totalItems === 4)
  expect(sale().cart.find(({ item_id }) => item_id === goods[0].id)?.quantity).toBe(2)
  expect(screen.itemSearchObject.itemSearch).toBe('890')
  expect(services.popups.open).toEqual([])
})

it('names a code whose item does not come in time, and leaves nothing of it for the next scan', async () => {
  const { answer, screen, services } = await openTill({ shop })
  vi.spyOn(services.pouchPreChangesHelper, 'areListsComing').mockReturnValue(true)
  // The fake clock must be in place before the scan starts its wait of 5000 ms, or advancing it
  // would not end that wait.
  vi.useFakeTimers()
  screen.codeScanned('4000000000000')
  vi.advanceTimersByTime(5000)
  vi.useRealTimers()
  expect(await answer('Close')).toContain('4000000000000 was not added. The items are still on their way')
  expect(screen.itemSearchObject.itemSearch).toBe('')
  expect(screen.elementAddCall).toBe(false)
})

it('adds nothing behind the back of a cashier who has left the screen, and says so', async () => {
  const { answer, bring, goods, open, screen, services } = await earlyTill()
  screen.codeScanned(goods[0].code)
  // Leaving disposes the screen's scope, so the held code is reported on arrival and not scanned
  // again.
  await open('app.customers')
  await bring()
  expect(await answer('Close')).toContain(`${goods[0].code} was not added`)
  expect(await services.salesServerApis.getSalesApi()).toMatchObject({ cart: [] })
})
