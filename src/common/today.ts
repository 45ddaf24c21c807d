/** The day by the device's clock, for pages that stay open over midnight: `watch(services.today, readAgain)`. */
import { ref, type Ref } from 'vue'
import type { Services } from '../core/services'

/** A timer for midnight itself would come late on a device that has slept. */
const LOOK_EVERY_MS = 10_000

const day = () => new Date().toDateString()

export function today({ appLifetime }: Services): Readonly<Ref<string>> {
  const present = ref(day())
  const timer = setInterval(() => (present.value = day()), LOOK_EVERY_MS)
  appLifetime.onStop(() => clearInterval(timer))
  return present
}
