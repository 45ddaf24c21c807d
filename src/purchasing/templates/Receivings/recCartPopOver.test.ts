// @vitest-environment happy-dom
import { Quasar } from 'quasar'
import { createApp, h, nextTick, reactive } from 'vue'
import { expect, it, vi } from 'vitest'
import { provideScreen } from '../../../core/useScreen'
import recCartPopOver from './recCartPopOver.vue'

it('names the supplier as soon as the cart has one, and closes after each action', async () => {
  const popover = { hide: vi.fn() }
  const screen = reactive({
    popover,
    serverReceiveDataClone: { receiveData: { supplier: '' } },
    openSupplierSelect: vi.fn(),
    clearCart: vi.fn()
  })
  document.body.innerHTML = '<div id="app"></div>'
  createApp({ setup: () => (provideScreen(screen), () => h(recCartPopOver)) })
    .use(Quasar, {})
    .mount('#app')
  const entries = () => [...document.querySelectorAll<HTMLElement>('.q-item')]
  const texts = () => entries().map(entry => entry.querySelector('.q-item__section--main')?.textContent)

  expect(texts()).toEqual(['Add Supplier', 'Cancel Purchase'])
  screen.serverReceiveDataClone.receiveData.supplier = 'Fresh Farms'
  await nextTick()
  expect(texts()[0]).toBe('Fresh Farms')

  entries()[0].click()
  expect([screen.openSupplierSelect, popover.hide].map(called => called.mock.calls.length)).toEqual([1, 1])
  entries()[1].click()
  expect([screen.clearCart, popover.hide].map(called => called.mock.calls.length)).toEqual([1, 2])
})
