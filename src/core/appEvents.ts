/**
 * Events between features that must not know each other. Each feature declares its own,
 * name to payload (undefined for none):
 *
 *   declare module './appEvents' { interface AppEvents { appLogOut: undefined } }
 */
import mitt, { type Emitter } from 'mitt'

// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the features
export interface AppEvents {}

type Events = { [Name in keyof AppEvents]: AppEvents[Name] }

export function appEvents(): Emitter<Events> {
  return mitt<Events>()
}
