/** `v-focus` on the one obvious next step of a screen: Enter takes it. Quasar's `autofocus` works in windows only. */
import type { Directive } from 'vue'

export const vFocus: Directive<HTMLElement> = { mounted: element => element.focus({ preventScroll: true }) }
