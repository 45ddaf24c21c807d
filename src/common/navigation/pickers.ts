/**
 * One screen sends the user to another to pick a record. The caller says what happens with it:
 *
 *   pickers.open('app.customers', { text: 'Add to Sale', take: ({ person_id }) => server.addCustomer(person_id) })
 *
 * and the picker knows no caller: `const pick = pickers.current('app.customers')`. The request
 * lives as long as that one visit, so a pick that was given up leaves nothing behind.
 */
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import { ChangedMeanwhile } from '../restClient'

/** What each picker hands over, by its screen. Features add theirs with `declare module`. */
export interface Pickable {
  /** An item that was just created. */
  'app.items': { item_id: number }
}

export interface PickRequest<Picked> {
  /** On the button that picks. */
  text: string
  /** What the user was looking for: a name, a barcode. */
  typed?: string
  /**
   * Runs on the picker's screen, when the caller's is gone: tell the store server or a service,
   * never the old screen. To refuse, throw the reason: the user reads it and can pick another.
   */
  take(record: Picked): unknown
  /** Where the user goes with the pick. Without it: back to the caller. */
  returnTo?: StateName
}

export interface OpenPick<Picked> extends Pick<PickRequest<Picked>, 'text' | 'typed'> {
  /** Hands the record over and leaves. Call it inside `screen.runAlone`, which shows a refusal. */
  choose(record: Picked): Promise<void>
  /** Back to the caller without a pick. */
  cancel(): void
}

export interface Pickers {
  open<Picker extends keyof Pickable>(picker: Picker, request: PickRequest<Pickable[Picker]>): void
  /** What this visit of the picker is to pick for; nothing while the user only looks. */
  current<Picker extends keyof Pickable>(picker: Picker): OpenPick<Pickable[Picker]> | undefined
}

type Asked<Picked> = PickRequest<Picked> & { caller?: StateName }

export function pickers({ appState, navHandler, screenRouter }: Services): Pickers {
  return {
    open: (picker, request) => navHandler.push(picker, { pick: { ...request, caller: appState.currentState } }),
    current<Picker extends keyof Pickable>(picker: Picker) {
      const visit = screenRouter.visit.value
      const asked = visit?.parameters.pick as Asked<Pickable[Picker]> | undefined
      if (!asked || visit?.state !== picker) return undefined

      function leaveFor(state: StateName | undefined): void {
        // The user may have opened another screen while the store server answered. Then that screen stays.
        if (screenRouter.visit.value !== visit) return
        if (state) navHandler.leaveFor(state)
        else navHandler.pop()
      }

      return {
        text: asked.text,
        typed: asked.typed,
        async choose(record: Pickable[Picker]) {
          try {
            await asked.take(record)
          } catch (error) {
            // The caller shows what it is now. From here it would be refused again and again.
            if (error instanceof ChangedMeanwhile) leaveFor(asked.caller)
            throw error
          }
          leaveFor(asked.returnTo ?? asked.caller)
        },
        cancel: () => leaveFor(asked.caller)
      }
    }
  }
}
