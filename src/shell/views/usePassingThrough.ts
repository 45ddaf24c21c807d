import { computed, onScopeDispose, ref, type ComputedRef } from 'vue'
import { useServices } from '../../core/useScreen'

/** A store server that takes longer has a fault, and the user may want another. */
const PATIENCE_MS = 1500

/**
 * A page that a store server has served chooses that server by itself, and goes from "My Shops" straight
 * on to the login. Drawing the screen between would only hold that up.
 */
export function usePassingThrough(): ComputedRef<boolean> {
  const { appState, configDataSvc } = useServices()
  const isPatient = ref(configDataSvc.amIHostedMAPP())
  const timer = setTimeout(() => void (isPatient.value = false), PATIENCE_MS)
  onScopeDispose(() => clearTimeout(timer))

  return computed(() => {
    const { currentState = 'app.servers', previousState, serverLinkStep } = appState
    return isPatient.value && currentState === 'app.servers' && !previousState && serverLinkStep !== 'failed'
  })
}
