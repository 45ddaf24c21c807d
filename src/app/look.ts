/** Quasar, and what every screen gets without asking for it. */
import { QList, Quasar } from 'quasar'
import type { App } from 'vue'
import { followArrowKey } from '../common/focus/arrowKeys'

export function look(application: App): void {
  // Most rows are buttons, which a "list" may not hold. One that is only read can say role="list".
  Object.assign(QList.props as object, { role: { type: String, default: 'group' } })
  application.use(Quasar, { plugins: {} })

  document.addEventListener('keydown', followArrowKey)
  application.onUnmount(() => document.removeEventListener('keydown', followArrowKey))
}
