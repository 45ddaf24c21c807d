// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { strayTapGuard } from './strayTaps'

// The second tap's `detail` is the click count that the browser reports: 2 marks the second half
// of a double tap, 1 a tap that starts anew.
it.each([
  ['two quick taps on one button are two presses', 'plus', 2, ['plus', 'plus']],
  ['a double tap does not press what came under the hand', 'delete', 2, ['plus']],
  ['a tap of its own does', 'delete', 1, ['plus', 'delete']]
])('%s', (_case, second, detail, expected) => {
  const page = document.createElement('div')
  page.innerHTML = '<button id="plus"><i></i></button><button id="delete"></button>'
  const pressed: string[] = []
  page.addEventListener('click', strayTapGuard(), { capture: true })
  for (const button of page.children) button.addEventListener('click', () => pressed.push(button.id))

  // The tap lands on the icon, so the guard has to remember the button around it. With the icon
  // alone remembered, a second tap on the button itself would be stopped as foreign.
  page.querySelector('i')!.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }))
  page.querySelector(`#${second}`)!.dispatchEvent(new MouseEvent('click', { bubbles: true, detail }))
  expect(pressed).toEqual(expected)
})
