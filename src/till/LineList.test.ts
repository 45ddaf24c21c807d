// @vitest-environment happy-dom
import { expect, it, onTestFinished } from 'vitest'
import { createApp, h, nextTick, shallowRef } from 'vue'
import LineList from './LineList.vue'

it('marks the line that was counted, though others have a coin more or less', async () => {
  const tea = { line: 1, quantity: 1, total: 10 }
  const salt = { line: 2, quantity: 1, total: 5 }
  const rice = { line: 3, quantity: 1, total: 7 }
  const lines = shallowRef([tea, salt])
  const app = createApp(() => h(LineList, { lines: lines.value }, { default: () => [h('li')] }))
  const page = document.createElement('div')
  app.mount(page)
  onTestFinished(() => app.unmount())

  // Gives the position of the first marked row, or -1. The new array is what makes the shallow ref
  // redraw, and the page is read after that.
  async function markedAfter(...now: (typeof tea)[]): Promise<number> {
    lines.value = now
    await nextTick()
    return [...page.querySelectorAll('li')].findIndex(row => row.classList.contains('is-changed'))
  }

  expect(await markedAfter(tea, salt, rice)).toBe(2)
  // Salt's total falls from 5 to 4.99 with its quantity still 1, yet the mark belongs to tea,
  // whose quantity went from 1 to 2.
  expect(await markedAfter({ ...tea, quantity: 2, total: 20 }, { ...salt, total: 4.99 }, rice)).toBe(0)
})
