/**
 * Draws a template as the client would, with its windows and popups, until the next one or the test's end. Errors and
 * Vue's warnings fail the test. The test's file begins with the comment that chooses happy-dom.
 *
 *   const view = await mountTemplate('Customers/Customers', screen)   // of openScreen, or any object
 *   await view.type('First name', 'Meera')
 *   await view.press('Save')
 *   await view.sees('Meera')
 */
import { QLayout, QPageContainer } from 'quasar'
import { onTestFinished } from 'vitest'
import { createApp, h, nextTick, reactive, type App } from 'vue'
import ModalHost from '../../src/app/hosts/ModalHost.vue'
import PopupHost from '../../src/app/hosts/PopupHost.vue'
import { look } from '../../src/app/look'
import { templates } from '../../src/app/templates'
import type { Services } from '../../src/core/services'
import TemplateView from '../../src/core/TemplateView.vue'
import { SERVICES, TEMPLATES } from '../../src/core/useScreen'
import { noteFault } from './faults'
import { servicesOfScreens } from './openScreen'
import { waitUntil } from './patience'
import { createTestServices } from './testServices'

export interface MountedTemplate {
  services: Services
  /** All text of the page, or of each element that the selector finds, with single blanks. */
  text(): string
  texts(selector: string): string[]
  /** Waits until the page has this text. */
  sees(text: string): Promise<void>
  /** By its text or its label for screen readers; of several, the one in the topmost window. */
  button(name: string): HTMLElement | undefined
  /** By its label or placeholder. */
  field(label: string): HTMLInputElement | undefined
  /** These two wait until there is such a control and it is enabled. */
  press(name: string): Promise<void>
  type(label: string, text: string): Promise<void>
}

const PRESSABLE = 'button, a, .q-item--clickable, [role=button], [role=tab], [role=option], [aria-checked]'

export async function mountTemplate(
  name: string,
  screen: object = {},
  given?: Services,
  props?: object
): Promise<MountedTemplate> {
  if (!templates.has(name)) throw new Error(`There is no template "${name}"`)
  const services = given ?? servicesOfScreens.get(screen) ?? createTestServices()
  mount(name, reactive(screen), services, props)
  await nextTick()

  const text = () => textOf(document.body)
  return {
    services,
    text,
    texts: selector => [...document.querySelectorAll(selector)].map(textOf),
    sees: wanted => explained(waitUntil(`the page shows "${wanted}"`, () => text().includes(wanted))),
    button,
    field,
    async press(name) {
      const control = await enabled(name, button)
      control.click()
      await nextTick()
    },
    async type(label, text) {
      const input = await enabled(label, field)
      input.focus()
      input.value = text
      input.dispatchEvent(new Event('input', { bubbles: true }))
      await nextTick()
    }
  }
}

let mounted: App | undefined

function mount(name: string, screen: object, services: Services, props?: object): void {
  unmount()
  const page = () => h(QPageContainer, () => h(TemplateView, { ...props, name, screen }))
  const app = createApp({ render: () => [h(QLayout, page), h(ModalHost), h(PopupHost)] })
  app.config.errorHandler = noteFault
  app.config.warnHandler = (warning, _view, trace) => noteFault(`[Vue warn]: ${warning}\n${trace}`)
  // A screen's title and actions go into the frame's header.
  document.body.innerHTML = '<header id="screen-header"></header><div id="app"></div>'
  app.provide(SERVICES, services).provide(TEMPLATES, templates).use(look).mount('#app')
  mounted = app
  onTestFinished(unmount)
}

function unmount(): void {
  mounted?.unmount()
  mounted = undefined
  document.body.replaceChildren()
}

/** Icons are drawn from their names, which nobody reads. */
function wordsOf(node: Node): string {
  if (node.nodeType === Node.TEXT_NODE) return node.textContent ?? ''
  if (!(node instanceof Element) || node.matches('.q-icon, style')) return ''
  const words = [...node.childNodes].map(wordsOf).join('')
  return node.matches('span, b, strong, i, em') ? words : ` ${words} `
}

const textOf = (element: Element) => wordsOf(element).replace(/\s+/g, ' ').trim()

/** The exact name comes first. Windows stand behind the screen in the page. */
function named<Control extends Element>(selector: string, name: string, namesOf: (control: Control) => unknown[]) {
  const controls = [...document.querySelectorAll<Control>(selector)]
  const having = (fits: (own: string) => boolean) =>
    controls.findLast(control => namesOf(control).some(own => typeof own === 'string' && fits(own)))
  return having(own => own === name) ?? having(own => own.includes(name))
}

const button = (name: string) =>
  named<HTMLElement>(PRESSABLE, name, control => [textOf(control), control.getAttribute('aria-label')])

const field = (label: string) =>
  named<HTMLInputElement>('input, textarea', label, input => [
    input.getAttribute('aria-label'),
    input.placeholder,
    input.closest('.q-field')?.querySelector('.q-field__label')?.textContent
  ])

async function enabled<Control extends Element>(name: string, find: (name: string) => Control | undefined) {
  const isEnabled = () => find(name)?.matches('[disabled], [aria-disabled=true]') === false
  await explained(waitUntil(`"${name}" is there and enabled`, isEnabled))
  return find(name)!
}

const explained = (wait: Promise<void>) =>
  wait.catch((error: Error) => {
    throw new Error(`${error.message}. The page shows: ${textOf(document.body).slice(0, 2000)}`)
  })
