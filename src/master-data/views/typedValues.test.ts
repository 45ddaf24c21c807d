// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { openKit } from '../../../test/harness/masterDataScreen'
import { mountTemplate } from '../../../test/harness/mountTemplate'

it('an attribute is sent with a value that is only typed', async () => {
  const { screen, sent, services } = openKit()
  const view = await mountTemplate('AppSettingConfig/AddAttribute', screen, services)
  await view.type('name', 'Size')
  await view.type('Add', 'M')
  await view.press('Add')
  // "XL" stays in the box without a press on Add, yet Submit has to send it, behind the "M" that
  // was added before.
  await view.type('Add', 'XL')
  await view.press('Submit')
  const record = { name: 'Size', values: [{ name: 'M' }, { name: 'XL' }] }
  await expect.poll(() => sent).toMatchObject([{ record }])
})

it('a value of a stored attribute is renamed by "save" and Enter, and by nothing else', async () => {
  const colour = { _id: 'variant_1', id: 1, name: 'Colour', values: { 1: { name: 'Red' }, 2: { name: 'Blue' } } }
  const { screen, sent, services } = openKit([colour])
  const userEntitlements = { itemManagement: { view: { allowed: true } } }
  Object.assign(services.appState, { isLoggedIn: true, userEntitlements })
  const view = await mountTemplate('AppSettingConfig/AddAttribute', screen, services)
  await view.press('view and Delete (1)')
  await view.press('Colour')
  // Opens the box of a value, types over its text and hands the box back: "Red" becomes "Reddish".
  // The wait makes sure that the screen has noticed an unfinished edit before the test goes on.
  const typeOver = async (name: string) => {
    await view.press(name)
    const box = document.querySelector<HTMLInputElement>('.form-wide input:not([placeholder])')!
    box.value = `${name}dish`
    // Setting the value from a script fires no event, so the screen would not learn of the new
    // text without this one.
    box.dispatchEvent(new Event('input'))
    await view.sees('To complete: values')
    return box
  }
  await typeOver('Red')
  // Moving the focus to another field gives up the edit, and the old name is back.
  view.field('Add')!.focus()
  await view.sees('Red')
  await typeOver('Red')
  // Opening Blue while Red is still being edited must not store Red, nor may folding the attribute
  // away and opening it again store Blue.
  await typeOver('Blue')
  for (const _time of ['closed', 'opened']) await view.press('Colour')
  await view.sees('Blue')
  // Three edits were begun and given up by now, and none may have led to a request.
  expect(sent).toEqual([])

  await typeOver('Blue')
  await view.press('save')
  await expect.poll(() => sent).toHaveLength(1)
  await sent[0].answer()
  const box = await typeOver('Red')
  // The event bubbles, so that a listener on an element around the box gets the key too.
  box.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  await expect.poll(() => sent).toHaveLength(2)
  expect(sent).toMatchObject([
    { record: { values: { 2: { name: 'Bluedish' } } } },
    { record: { values: { 1: { name: 'Reddish' } } } }
  ])
})

it('what was done in a window that has closed is told over the one that stays open', async () => {
  const { screen, services } = openKit()
  const view = await mountTemplate('AppSettingConfig/AppSettingConfig', screen, services)
  await screen.showTaxModel()
  screen.displayMessage('profilesStructMsg', 'New profile successfully added')
  await view.sees('New profile successfully added')
})
