// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { mountTemplate } from '../../test/harness/mountTemplate'
import { openScreen, serverForTests } from '../../test/harness/openScreen'
import { screenStates, type StateName } from '../core/screenStates'
import type { NotesScreen } from '../notes/NotesCntrlr'

const shop = serverForTests()

// Each row gives the screen's state, the method that opens the window, the window's title and the
// label of a field to type in. A new window with a form can be covered by one more row.
it.each<[StateName, opener: string, title: string, field: string]>([
  ['app.notes', 'newTask', 'New Task', 'Enter task:'],
  ['app.storeConfig', 'generalConfModal', 'General Configurations', 'Company Name'],
  ['app.appSettingConfig', 'showCategoryModel', 'Category Settings', 'Category name'],
  ['app.employees', 'openNewEmployee', 'New Employee', 'First Name']
])('in %s the window of %s asks before "Close" drops what was typed', async (state, opener, title, field) => {
  const { answer, screen, services } = await openScreen<Record<string, () => unknown>>(state, { shop })
  const view = await mountTemplate(screenStates[state].template, screen)
  const isOpen = () => services.modalViews.modals.some(({ isShown }) => isShown)

  // First the window is closed untouched: it must go at once, without a question.
  await screen[opener]()
  await view.sees(title)
  await view.press('Close')
  expect([isOpen(), services.popups.open]).toEqual([false, []])

  // Now with something typed: "Cancel" must leave the window open, and only the second "Close",
  // answered with "Ok", may drop the text.
  await screen[opener]()
  await view.type(field, 'Typed')
  await view.press('Close')
  expect([await answer('Cancel'), isOpen()]).toEqual([expect.stringContaining('You will lose your changes'), true])
  await view.press('Close')
  await answer('Ok')
  await expect.poll(isOpen).toBe(false)
})

it('keeps a window whose save is under way, until the answer has come', async () => {
  const { screen, services } = await openScreen<NotesScreen>('app.notes', { shop })
  const view = await mountTemplate(screenStates['app.notes'].template, screen)
  screen.newTask()
  await view.type('Enter task:', 'Typed')
  // Replaced by the promise's resolve once the save runs, so the test decides when it ends.
  let answer = () => {}
  const save = screen.runAlone(() => new Promise<void>(resolve => (answer = resolve)))
  await view.press('Close')
  // While the save runs, "Close" neither closes the window nor asks.
  expect([services.modalViews.modals.at(-1)?.isShown, services.popups.open]).toEqual([true, []])
  answer()
  await save
})
