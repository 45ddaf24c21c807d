// @vitest-environment happy-dom
import { Quasar } from 'quasar'
import { createApp, h, nextTick, reactive, type App } from 'vue'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import { SERVICES } from '../../core/useScreen'
import { dateInputField, FormFrame, itemInputField, itemInputViewField, numberInputViewField } from '.'
import { fieldKinds } from './fieldKinds'

interface Slab {
  name?: string
  min?: number
  taxName?: string
  from?: Date | string
}

const services = createTestServices()
let app: App

/** The form "Add Slabs" with its button, as a template would draw it. */
async function openForm(slab: Slab) {
  const sent = vi.fn()
  const bound = <Name extends keyof Slab>(name: Name) => ({
    id: name,
    displayText: name,
    modelValue: slab[name],
    'onUpdate:modelValue': (value?: Slab[Name]) => void (slab[name] = value)
  })
  const fields = () => [
    h(itemInputViewField, { ...bound('name'), required: true, length: 6 }),
    h(numberInputViewField, { ...bound('min'), required: true, max: 100 }),
    h(itemInputField, { ...bound('taxName'), required: true, disabled: true, initialValue: 'GST' }),
    h(dateInputField, bound('from'))
  ]
  document.body.innerHTML = '<div id="app"></div>'
  app = createApp({ render: () => h(FormFrame, { submitText: 'Add', onSubmit: sent }, { default: fields }) })
  app.provide(SERVICES, services).use(Quasar, {}).mount('#app')
  await nextTick()

  const input = (name: keyof Slab) => document.querySelector<HTMLInputElement>(`#${name}`)!
  return {
    sent,
    input,
    canAdd: () => !document.querySelector<HTMLButtonElement>('[type=submit]')!.disabled,
    async type(name: keyof Slab, text: string) {
      input(name).value = text
      input(name).dispatchEvent(new Event('input'))
      await nextTick()
    },
    async leave(name: keyof Slab) {
      input(name).dispatchEvent(new Event('blur'))
      await nextTick()
    },
    problems: () => [...document.querySelectorAll('[role=alert]')].map(message => message.textContent)
  }
}

afterEach(() => app.unmount())

describe('a form', () => {
  it('may be sent as soon as its required fields are filled, by hand or by code', async () => {
    const slab = reactive<Slab>({})
    const { canAdd, type, sent } = await openForm(slab)
    expect(slab.taxName).toBe('GST')
    await type('name', ' Luxur ')
    slab.min = 1
    await nextTick()
    expect(canAdd()).toBe(false)
    slab.min = undefined
    await type('name', ' Luxury ')
    expect([slab.name, canAdd()]).toEqual(['Luxury', false])
    slab.min = 0
    await nextTick()
    expect(canAdd()).toBe(true)
    document.querySelector('form')!.dispatchEvent(new Event('submit'))
    expect(sent).toHaveBeenCalledOnce()

    Object.assign(slab, { name: '', min: undefined, taxName: '' })
    await nextTick()
    await nextTick()
    expect([slab.taxName, canAdd()]).toEqual(['GST', false])
    document.querySelector('form')!.dispatchEvent(new Event('submit'))
    expect(sent).toHaveBeenCalledOnce()
  })

  it('tells what is wrong once a field is left, not while it is typed nor after code emptied it', async () => {
    const slab = reactive<Slab>({})
    const { type, leave, problems } = await openForm(slab)
    await type('min', '500')
    expect(problems()).toEqual([])
    await leave('min')
    expect(problems()).toEqual(['At most 100'])
    slab.min = undefined
    await nextTick()
    await nextTick()
    expect(problems()).not.toContain('Required')
  })
})

it('says that a text is too long: a key is refused, and a pasted text stays whole but is not sent', async () => {
  const slab = reactive<Slab>({ name: 'Luxury goods', min: 7 })
  const { type, input, canAdd, problems } = await openForm(slab)
  const insert = async (inputType: string, text: string) => {
    const event = new InputEvent('beforeinput', { inputType, cancelable: true })
    input('name').dispatchEvent(event)
    if (!event.defaultPrevented) await type('name', text)
    await nextTick()
    return [input('name').value, canAdd()]
  }
  expect(await insert('insertText', 'Luxury')).toEqual(['Luxury goods', false])
  expect(await insert('deleteContentBackward', 'Luxury')).toEqual(['Luxury', true])
  await vi.waitFor(() => expect(problems()).toEqual([]))
  expect(await insert('insertText', 'Luxury!')).toEqual(['Luxury', true])
  expect(problems()).toEqual(['At most 6 characters'])
  expect(await insert('insertFromPaste', 'Luxury goods')).toEqual(['Luxury goods', false])
})

describe('a number field', () => {
  it.each([
    ['12.5', 12.5, '12.5'],
    ['1.', 1, '1'],
    ['.5', 0.5, '0.5'],
    ['', undefined, ''],
    ['1,5', undefined, '1,5'],
    ['0x1A', undefined, '0x1A'],
    ['1e3', undefined, '1e3']
  ])('reads "%s" as %s', async (text, value, left) => {
    const slab = reactive<Slab>({ name: 'Luxury', min: 7 })
    const { type, leave, input, canAdd } = await openForm(slab)
    await type('min', text)
    expect([input('min').value, slab.min, canAdd()]).toEqual([text, value, value !== undefined])
    await leave('min')
    expect(input('min').value).toBe(left)
  })

  it.each([
    ['.', ',', '1,234.5', 1234.5, '1234.5'],
    ['.', ',', '1,23,456', 123456, '123456'],
    ['.', ',', '0,125', undefined, '0,125'],
    [',', '.', '1.234,5', 1234.5, '1234,5'],
    [',', '.', '1.25', undefined, '1.25'],
    [',', '', '1.25', 1.25, '1,25']
  ])(
    'with "%s" for decimals and "%s" for thousands reads "%s" as %s',
    async (decimal, thousands, text, value, left) => {
      services.appState.mergedConfigurationsData = {
        decimalPoint: { value: decimal },
        thousandsSeparator: { value: thousands }
      }
      const slab = reactive<Slab>({})
      const { type, leave, input, problems } = await openForm(slab)
      await type('min', text)
      await leave('min')
      expect([slab.min, input('min').value]).toEqual([value, left])
      if (!value) expect(problems()).toEqual([`Enter a number, with "${decimal}" before the decimals`])
    }
  )

  it('is typed over when it gets the focus and when code refills it, but not in the middle of an entry', async () => {
    const slab = reactive<Slab>({ min: 40 })
    const { type, input } = await openForm(slab)
    const field = input('min')
    const selected = () => field.value.slice(field.selectionStart!, field.selectionEnd!)
    field.focus()
    expect(selected()).toBe('40')
    await type('min', '1')
    await nextTick()
    expect(selected()).toBe('')
    slab.min = 39
    await vi.waitFor(() => expect(selected()).toBe('39'))
  })

  it('says at Enter why it refuses a value', async () => {
    const { type, input, problems } = await openForm(reactive<Slab>({}))
    await type('min', '500')
    input('min').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
    await nextTick()
    expect(problems()).toEqual(['At most 100'])
  })
})

it('a date field shows dates of documents and writes the chosen day in local time', async () => {
  const slab = reactive<Slab>({ from: '2026-03-04T00:00:00' })
  const { input, type } = await openForm(slab)
  expect(input('from').value).toBe('2026-03-04')
  await type('from', '2027-01-31')
  expect(slab.from).toEqual(new Date(2027, 0, 31))
  await type('from', '0027-01-31')
  expect(slab.from).toBeUndefined()
})

it('reads no thousands in a quantity: where the decimals follow a comma, "1.125" is no thousand', () => {
  const separators = { decimal: ',', thousands: '.' }
  const read = (text: string) => fieldKinds.quantity.read(text, separators)
  expect(['1,125', '1125', '1.125'].map(read)).toEqual([1.125, 1125, 1.125])
})
