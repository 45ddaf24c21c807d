/** Quasar, and what every screen gets without asking for it. */
import { QExpansionItem, QList, Quasar } from 'quasar'
import type { App } from 'vue'
import { followArrowKey } from '../common/focus/arrowKeys'
import { strayTapGuard } from '../common/focus/strayTaps'
import { finishBeforePress } from '../common/unfinished'

export function look(application: App): void {
  // Most rows are buttons, which a "list" may not hold. One that is only read can say role="list".
  setDefault(QList, 'role', 'group')
  // Else each is read out as "Expand" in place of its text.
  setDefault(QExpansionItem, 'toggleAriaLabel', '')
  // GOBACK has the phone's back button: with Quasar listening too, one press would go back twice.
  application.use(Quasar, { plugins: {}, config: { capacitor: { backButton: false } } })

  const guardTap = strayTapGuard()
  document.addEventListener('keydown', followArrowKey)
  for (const pass of [guardTap, finishBeforePress]) document.addEventListener('click', pass, { capture: true })
  application.onUnmount(() => {
    document.removeEventListener('keydown', followArrowKey)
    for (const pass of [guardTap, finishBeforePress]) document.removeEventListener('click', pass, { capture: true })
  })
}

function setDefault(component: object, property: string, text: string): void {
  const { props } = component as { props: Record<string, unknown> }
  props[property] = { type: String, default: text }
}
