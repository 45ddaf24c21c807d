/*
 * Runs the packed phone program against real store servers: it finds a shop by network
 * announcement or typed address, signs in, sells, and survives restarts and a server that is
 * switched off. `packedPhone` takes any object with a `server`, whether from `openShop` here or
 * from `movableShop`. State that outlives a restart, such as the keychain and the stored reports,
 * is what the tests look at.
 */
import { expect, it, onTestFinished } from 'vitest'
import { startStoreServer } from '../../store-server/storeServer'
import { movableShop } from '../harness/movableShop'
import { packedPhone, type PackedPhone } from '../harness/packedPhone'

async function openShop(data?: 'demo') {
  const server = await startStoreServer({ data })
  onTestFinished(server.close)
  return { server }
}

/**
 * The question about the password follows the login, and its answer decides whether the keychain
 * receives an entry.
 */
async function signIn(phone: PackedPhone, answer: 'Remember' | 'Cancel'): Promise<void> {
  await phone.signIn('admin')
  expect(await phone.answer(answer)).toContain('Remember password ?')
}

async function sell(phone: PackedPhone): Promise<void> {
  await phone.openTile('Sales')
  await phone.type('Search Item', 'Green Tea, 25 bags')
  await phone.page.getByText('Add to cart').click()
  await phone.press('Cart with 1 items')
  await phone.press('Quick Pay')
  await phone.answer('Ok')
  await phone.sees('Invoice Total:')
}

async function todaysTotal(phone: PackedPhone): Promise<string> {
  await phone.openTile('Reports')
  await phone.press('Summary Reports')
  await phone.press('Sale')
  await phone.press('Submit')
  return phone.page.locator('.report-totals .total dd').innerText()
}

it('finds its shop in the wireless network, keeps the password in the keychain only, and prints', async () => {
  const phone = await packedPhone(await openShop('demo'), { isInWifi: true })
  await phone.press('Green Basket')
  await signIn(phone, 'Remember')
  // The comparison covers the whole keychain, so a second or differing entry would fail too.
  await expect.poll(() => [...phone.keychain.values()]).toEqual(['{"name":"admin","pwd":"admin"}'])
  expect(await phone.page.evaluate(() => JSON.stringify(localStorage))).not.toContain('pwd')

  await phone.restart()
  await phone.press('Green Basket')
  // After the restart the field is filled from what was remembered, and Login is pressed without
  // typing.
  await expect.poll(() => phone.page.getByLabel('Password:').inputValue()).toBe('admin')
  await phone.press('Login')
  await phone.caughtUp()

  await sell(phone)
  await phone.press('Print')
  await expect.poll(() => phone.printJobs).toBe(1)
})

it('lists a shop while it announces itself', async () => {
  const shop = await openShop()
  const phone = await packedPhone(shop)
  await phone.sees('No shop was found')
  // Hearing of a shop comes in two steps, and its name is expected only after the second,
  // "resolved".
  await phone.hears('added', shop.server)
  await phone.hears('resolved', shop.server)
  await phone.sees('Green Basket')
  await phone.hears('removed', shop.server)
  await phone.sees('No shop was found')
})

it('remembers a typed address, shows the reports without the server, and goes live when it is back', async () => {
  const shop = await movableShop()
  const phone = await packedPhone(shop)
  await phone.press('Enter server ip')
  await phone.type('Enter Server Ip', `127.0.0.1:${shop.server.port}`)
  await phone.press('Submit')
  await signIn(phone, 'Cancel')
  const total = await todaysTotal(phone)
  // At least one digit other than zero is required; otherwise the offline comparison below could
  // pass with two empty reports.
  expect(total).toMatch(/[1-9]/)
  expect(phone.keychain.size).toBe(0)

  await phone.restart()
  await phone.sees('STATUS: Live')

  await shop.switchOff()
  await phone.restart()
  await phone.sees('STATUS: Offline')
  await phone.press('CLICK FOR OFFLINE VIEW')
  // With the server off, the same total can come only from data kept on the phone.
  expect(await todaysTotal(phone)).toBe(total)

  await shop.switchOn()
  await phone.hears('resolved', shop.server)
  expect(await phone.answer('OK')).toContain('Going Live')
  // Going live asks for a login again, and the sale after it shows that the server takes new work.
  await signIn(phone, 'Cancel')
  await sell(phone)
})
