import { expect, it } from 'vitest'
import { openTill } from '../../test/harness/openTill'

it('a part payment that the store server has forgotten is told after the next login, once', async () => {
  const { answer, scan, screen, services } = await openTill()
  const { appState, loginServerApis, popups, salesServerApis } = services
  // As another device, it is not given the cart: as after a restart of the store server.
  const logIn = () =>
    loginServerApis.loginApi({ name: 'admin', username: 'admin', password: 'admin', clientId: 'another' })
  await scan(0)
  await screen.callAddPaymentApi({ payment_type: 'Cash', amount_tendered: 50 })
  appState.mappsessionid = 'forgotten'
  await Promise.all([screen.initSalesCntlr(), screen.initSalesCntlr()])
  expect(popups.open.map(({ text }) => text)).toEqual([expect.stringContaining('session has ended')])
  await answer('Close')

  await logIn()
  expect(await answer('Ok')).toContain('Rs 50.00 was taken for a sale that was not completed')
  await logIn()
  await salesServerApis.getSalesApi()
  expect(popups.open).toEqual([])
})
