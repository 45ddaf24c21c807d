/**
 * Values that every screen may read, whoever set them. Each feature declares its own:
 *
 *   declare module '../app/appState' { interface AppState { offsiteView?: boolean } }
 */
import { reactive } from 'vue'

// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the features
export interface AppState {}

export function appState(): AppState {
  return reactive({})
}
