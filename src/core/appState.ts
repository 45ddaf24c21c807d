/**
 * Values that every screen may read, whoever set them. Each feature declares its own:
 *
 *   declare module './appState' { interface AppState { offsiteView?: boolean } }
 */
import { reactive } from 'vue'

// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the features
export interface AppState {}

/** For the floors below settings/, which declares them. */
export type ShopSettings = NonNullable<AppState['mergedConfigurationsData']>

export function appState(): AppState {
  return reactive({})
}
