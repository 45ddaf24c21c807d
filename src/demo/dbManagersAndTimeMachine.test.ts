/*
 * Runs the tools from a signed-in device and counts the supplier documents in the store server's
 * main database to see what each tool really did. The order matters: the filling leaves three
 * suppliers, which the cancelled reset must keep and the confirmed one must remove.
 */
import { reactive } from 'vue'
import { expect, it } from 'vitest'
import { signedInDevice } from '../../test/harness/openScreen'
import { dbManagersAndTimeMachine, type DemoToolsScreen } from './dbManagersAndTimeMachine'

it('fills a shop with invented data and empties it again, but only after the question', async () => {
  const { server, services } = await signedInDevice({ shop: { data: {} } })
  const screen = reactive({} as DemoToolsScreen)
  dbManagersAndTimeMachine(screen, services)
  const suppliers = async () =>
    (await server.databases.maindb.allDocs({ startkey: 'supplier_', endkey: 'supplier_z' })).rows.length
  const answer = (button: string) => services.popups.open.at(-1)!.choose(button)

  screen.TMData = { suppliers: 3, years: 2 }
  await screen.createTimemachineData(screen.TMData)
  expect(await suppliers()).toBe(3)
  expect(screen.TMData).toEqual({})

  // Not awaited yet, because the promise settles only after the question has been answered.
  const cancelled = screen.resetDatabase()
  const question = { text: expect.stringContaining('deleted') as string, isGrave: true }
  await expect.poll(() => services.popups.open.at(-1)).toMatchObject(question)
  answer('Cancel')
  await cancelled
  expect(await suppliers()).toBe(3)

  const reset = screen.resetDatabase()
  // Each question opens only after the one before it is answered, so the loop waits for its text
  // first; otherwise the Ok could go to the wrong popup.
  for (const question of ['deleted', 'Restart']) {
    await expect.poll(() => services.popups.open.at(-1)?.text).toContain(question)
    answer('Ok')
  }
  await expect
    .poll(() => services.popups.open.at(-1)?.text, { timeout: 15_000 })
    .toBe('Please Restart The Application NOW!!!')
  answer('Ok')
  await reset
  expect(await suppliers()).toBe(0)
  expect(services.navHandler.getCurrentState()).toBe('app.permitted_modules')
}, 20_000)
