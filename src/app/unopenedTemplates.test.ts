// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { mountTemplate } from '../../test/harness/mountTemplate'
import { createTestServices } from '../../test/harness/testServices'
import type { FoundServer } from '../store-link/serverRecords'

// Nothing is suggested while the field is empty. "tea" then leaves only "Green Tea", shown with
// its subtitle, and picking it puts the title alone into the field.
it('a text field suggests what matches, and takes the suggestion that is picked', async () => {
  const suggestions = [{ title: 'Green Tea', subtitle: 'Drinks' }, { title: 'Rice' }]
  const view = await mountTemplate('templateurl', { typed: '', suggestions })
  expect(view.texts('.q-item')).toEqual([])
  await view.type('Search', 'tea')
  expect(view.texts('.q-item')).toEqual(['Green Tea Drinks'])
  await view.press('Green Tea')
  await vi.waitFor(() => expect(view.field('Search')?.value).toBe('Green Tea'))
})

it('the plain list of servers offers each by its host, and a typed address', async () => {
  const services = createTestServices()
  // The cast lets the test give only the fields it needs. The list has to be in appState before
  // the template is mounted, as it is read from there and not from the screen.
  const server = { serverId: 'S1', hostName: 'backoffice', serverIp: '127.0.0.1' } as FoundServer
  services.appState.tendrikServerList = [server]
  const screen = { selectThisTendrikServer: vi.fn(), showManualIPEnter: vi.fn() }
  const view = await mountTemplate('tendrikServer/Servers', screen, services)
  await view.sees('Select Server')
  await view.press('backoffice')
  await view.press('Enter Ip')
  // The whole server record must arrive, not just the host name that was pressed.
  expect(screen.selectThisTendrikServer).toHaveBeenCalledExactlyOnceWith(server)
  expect(screen.showManualIPEnter).toHaveBeenCalledOnce()
})

it('loyalty is allowed by a drop-down, which is locked while the form is only read', async () => {
  // It has to be reactive, because the test sets isDisabled after mounting and the template must
  // follow.
  const screen = reactive({ ElementStruct: { allow_loyality: '' }, isDisabled: false })
  const view = await mountTemplate('Common/loyalityDetails', screen)
  // The options are on the page only once the drop-down is open. "Yes" is what the user reads,
  // while "Allow" is what the form stores.
  document.querySelector<HTMLElement>('.q-select')!.click()
  await view.press('Yes')
  expect(screen.ElementStruct.allow_loyality).toBe('Allow')
  screen.isDisabled = true
  await vi.waitFor(() => expect(view.texts('.q-field--disabled')).toEqual([expect.stringContaining('Allow Loyality')]))
})

// The value 250 is shown with two decimals, as "250.00".
it('a customer’s gift cards stand by number and value', async () => {
  const screen = { customersLoyalityOfCustomer: [{ number: 'GC7', value: 250 }], closeGiftCards: vi.fn() }
  const view = await mountTemplate('Sales/giftcardsforcustomer', screen)
  expect(view.texts('.q-item')).toEqual(['GC7 250.00'])
  await view.press('Close')
  expect(screen.closeGiftCards).toHaveBeenCalledOnce()
})
