// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { finishBefore, finishBeforePress, useUnfinished } from './unfinished'

const pressed: string[] = []
let scope = effectScope()
const notePress = ({ target }: Event) => void pressed.push((target as Element).textContent)

beforeEach(() => {
  pressed.length = 0
  scope = effectScope()
  document.body.innerHTML =
    '<div id="piece"><button>Add</button></div><button>Save</button><p>beside</p><button data-leaves>Back</button>'
  document.body.addEventListener('click', notePress)
  document.addEventListener('click', finishBeforePress, { capture: true })
})
afterEach(() => {
  scope.stop()
  document.removeEventListener('click', finishBeforePress, { capture: true })
  // The body itself stays: files that share a worker have their windows on it.
  document.body.removeEventListener('click', notePress)
  document.body.replaceChildren()
})

/** Has a piece with a button of its own, and gives its `finish`. */
function begin(answer: boolean | Promise<boolean>) {
  const finish = vi.fn(() => answer)
  scope.run(() => useUnfinished(() => document.querySelector('#piece'), finish))
  return finish
}

function press(...names: string[]): void {
  for (const name of names)
    [...document.querySelectorAll<HTMLElement>('button, p')].find(({ textContent }) => textContent === name)!.click()
}

it('takes what is typed before a button beside it is pressed, and only then', () => {
  const finish = begin(true)
  press('Add', 'beside', 'Back')
  expect(finish).not.toHaveBeenCalled()
  press('Save')
  expect(finish).toHaveBeenCalledOnce()
  expect(pressed).toEqual(['Add', 'beside', 'Back', 'Save'])
})

it('stops a press and a scan when it can’t be taken, but not the way out', async () => {
  begin(false)
  press('Save', 'Back')
  expect(pressed).toEqual(['Back'])
  const scan = vi.fn()
  expect(await finishBefore(document.body, scan)).toBe(false)
  expect(scan).not.toHaveBeenCalled()
})

it('presses once, when the answer has come, however often somebody did, and shows what waits', async () => {
  const busy = () => [...document.querySelectorAll('[aria-busy=true]')].map(({ textContent }) => textContent)
  let answer = (_isTaken: boolean) => {}
  const finish = begin(new Promise(resolve => (answer = resolve)))
  press('Save', 'Save', 'Add')
  expect([pressed, busy()]).toEqual([['Add'], ['Save']])
  answer(true)
  await vi.waitFor(() => expect(pressed).toEqual(['Add', 'Save']))
  expect(busy()).toEqual([])
  expect(finish).toHaveBeenCalledOnce()
})

it('leaves a message that has come meanwhile on top', async () => {
  begin(Promise.resolve(true))
  press('Save')
  document.body.insertAdjacentHTML('beforeend', '<div class="q-dialog"><button>Close</button></div>')
  await new Promise(resolve => setTimeout(resolve))
  press('Close')
  expect(pressed).toEqual(['Close'])
})
