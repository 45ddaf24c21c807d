/**
 * One press, one call: every button that writes does its work through `screen.runAlone`.
 *
 *   screen.save = () => screen.runAlone(async () => { await server.save(form); screen.closeForm() })
 *   <q-btn label="Save" :loading="screen.elementAddCall" @click="screen.save()" />
 */
import { watch } from 'vue'
import type { Services } from '../../core/services'
import type { WaitText } from '../overlays/loadingOverlay'
import type { PopupKit } from './popupKit'

export interface RunAloneKit {
  /** Work is under way: buttons that write show it. Only `runAlone` sets it. */
  readonly elementAddCall: boolean
  /**
   * Runs the work unless other work of this screen is under way, and shows what it throws. With
   * `waitText` the overlay covers the screen meanwhile. Wrap what the button calls, once: work that
   * calls `runAlone` again is turned away like a second press.
   */
  runAlone(work: () => unknown, waitText?: WaitText): Promise<void>
}

/** When the buttons can be pressed again. */
export async function untilFree(screen: RunAloneKit): Promise<void> {
  if (!screen.elementAddCall) return
  await new Promise(free => watch(() => screen.elementAddCall, free, { flush: 'post', once: true }))
}

export function installRunAlone(screen: RunAloneKit & PopupKit, { loadingOverlay }: Services): void {
  const setBusy = (elementAddCall: boolean) => Object.assign(screen, { elementAddCall })
  setBusy(false)

  screen.runAlone = async (work, waitText) => {
    if (screen.elementAddCall) return
    setBusy(true)
    try {
      await (waitText ? loadingOverlay.during(waitText, work) : work())
    } catch (error) {
      screen.handleError(error)
    } finally {
      setBusy(false)
    }
  }
}
