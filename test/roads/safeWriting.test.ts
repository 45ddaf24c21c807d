import { expect, it } from 'vitest'
import { PHONE, shopForRoads, type RoadDevice } from '../harness/road'

const shop = shopForRoads()

async function customerCount(device: RoadDevice): Promise<number> {
  await device.caughtUp()
  return (await device.services()).evaluate(({ customerDataSvc }) => customerDataSvc.getAllCustomers().length)
}

it('long work covers the screen, keeps its text and is done once however often it is pressed', async () => {
  const office = await shop.device()
  const before = await customerCount(office)
  let letThrough = () => {}
  const held = new Promise<void>(resolve => (letThrough = resolve))
  await office.openTile('DB and TM')
  await office.page.route(/demoApp/, route => held.then(() => route.continue()))
  await office.type('Customers', '10')
  await office.page.getByRole('button', { name: 'Create Data' }).first().dblclick()
  await office.keys('Enter')

  const text = office.page.getByText('Creating Item/Suppliers/Customers/Employees in Dbs...')
  await text.waitFor()
  const isInReach = await office.page.getByRole('button', { name: 'Reset Database' }).evaluate(button => {
    button.scrollIntoView({ block: 'center' })
    const { left, top, width, height } = button.getBoundingClientRect()
    return button.contains(document.elementFromPoint(left + width / 2, top + height / 2))
  })
  expect(isInReach).toBe(false)
  await office.screenshot('overlay')
  letThrough()
  await text.waitFor({ state: 'hidden' })
  expect(await customerCount(office)).toBe(before + 10)
})

it('a customer whose answer is lost is stored once, and Enter alone does not delete him', async () => {
  const phone = await shop.device({ viewport: PHONE })
  const before = await customerCount(phone)
  await phone.openTile('Customers')
  await phone.page.route(/customers\/create/, route => route.fetch().then(() => route.abort()))
  await phone.type(/search/i, 'Zubin Lost')
  await phone.press('New Customer Zubin Lost')
  await phone.press('Submit')
  await phone.sees('do not enter it again')
  await phone.screenshot('lost')
  expect(await phone.answer('Ok')).toContain('The customer is stored: do not enter it again.')

  await phone.press('Zubin Lost')
  await phone.press('Delete')
  await phone.sees('Are you sure you want to delete')
  await phone.keys('Enter')
  await phone.page.getByRole('alertdialog').waitFor({ state: 'hidden' })
  expect(await customerCount(phone)).toBe(before + 1)
})

it('Enter closes two messages that came in one moment, though what had the focus before is gone', async () => {
  const till = await shop.device()
  await (await till.services()).evaluate(({ popups }) => ['First', 'Second'].forEach(title => popups.tell(title, '')))
  const left = () => till.page.getByRole('alertdialog').count()
  await expect.poll(left).toBe(2)
  await till.keys('Enter')
  await expect.poll(left).toBe(1)
  await till.keys('Enter')
  await expect.poll(left).toBe(0)
})

it('a typed address does not open what a cashier’s tiles and menu hide', async () => {
  const till = await shop.device({ user: 'cashier' })
  const home = till.page.url()
  for (const state of ['app.employees', 'app.storeConfig', 'app.dbManagersAndTimeMachine'] as const) {
    await till.openAddress(state)
    expect(await till.answer('Close')).toContain('You have no permission to open this screen.')
    expect(till.page.url()).toBe(home)
  }
  await till.openAddress('app.customers')
  await till.sees('Show more')
})
