// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'

const { hotKeyCommonFunc, loggerSvc } = createTestServices()
const find = (selector: string) => document.querySelector<HTMLElement>(selector)!

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('focuses and clicks at once what is on the page, and keeps the focus there when asked to', () => {
  document.body.innerHTML = '<input id="search"><button id="pay">Pay</button>'
  const pay = find('#pay')
  pay.onclick = () => find('#search').focus()
  hotKeyCommonFunc.trigger(pay, true)
  expect(document.activeElement?.id).toBe('search')
  hotKeyCommonFunc.trigger(pay, true, true)
  expect(document.activeElement).toBe(pay)
})

it('follows a list that is redrawn meanwhile, by id, class and position', () => {
  const button = document.createElement('button')
  button.className = 'tile big'
  button.setAttribute('hotkey-index', '1')
  hotKeyCommonFunc.trigger(button)
  document.body.innerHTML = '<button class="tile">A</button><button class="tile">B</button>'
  vi.advanceTimersByTime(50)
  expect(document.activeElement?.textContent).toBe('B')
})

it('clicks what can never take the focus, and gives up on what does not take it for four seconds', () => {
  document.body.innerHTML = '<div tabindex="-1"><i id="icon"></i></div><i id="text"></i>'
  const clicked = vi.fn()
  const logged = vi.spyOn(loggerSvc, 'error').mockImplementation(() => {})
  for (const id of ['#icon', '#text']) {
    find(id).focus = () => {}
    find(id).onclick = clicked
  }
  hotKeyCommonFunc.trigger(find('#icon'), true)
  hotKeyCommonFunc.trigger(find('#text'), true)
  vi.advanceTimersByTime(60)
  expect(clicked).toHaveBeenCalledOnce()
  vi.advanceTimersByTime(3930)
  expect(logged).not.toHaveBeenCalled()
  vi.advanceTimersByTime(20)
  expect(logged).toHaveBeenCalledOnce()
})

it('presses the confirming button of the newest popup', () => {
  hotKeyCommonFunc.focusOnPopUp(true)
  document.body.innerHTML = `
    <div class="popup-window"><button>Close</button></div>
    <div class="popup-window"><button>Cancel</button><button class="popup-positive">Ok</button></div>`
  hotKeyCommonFunc.focusOnPopUp()
  expect(document.activeElement?.textContent).toBe('Ok')
  find('.popup-window:last-child').remove()
  hotKeyCommonFunc.focusOnPopUp()
  expect(document.activeElement?.textContent).toBe('Close')
})

it.each([
  ['b', 1, false, 'c'],
  ['c', 2, true, 'a'],
  ['c', 1, false, undefined],
  ['a', 1, true, undefined],
  ['a', 0, false, undefined]
])('from %s, %i further (backwards: %s): %s', (from, count, isBackwards, id) => {
  document.body.innerHTML = '<i id="a"></i><i id="b"></i><i id="c"></i>'
  expect(hotKeyCommonFunc.siblingByDistance(find(`#${from}`), count, isBackwards)?.id).toBe(id)
})
