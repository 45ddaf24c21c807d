/** One timer for all cards: each second only the clocks of occupied tables are drawn again. */
import { inject, onScopeDispose, provide, shallowRef, type InjectionKey, type Ref } from 'vue'

const NOW: InjectionKey<Ref<number>> = Symbol('now')

export function provideNow(): void {
  const now = shallowRef(Date.now())
  const timer = setInterval(() => (now.value = Date.now()), 1000)
  onScopeDispose(() => clearInterval(timer))
  provide(NOW, now)
}

export const useNow = (): Ref<number> => inject(NOW)!

/** "1:05:09". The store server's clock may be ahead of this device's. */
export function elapsedText(ms: number): string {
  const seconds = Math.max(0, Math.floor(ms / 1000))
  const twoDigits = (count: number) => String(Math.floor(count) % 60).padStart(2, '0')
  return `${Math.floor(seconds / 3600)}:${twoDigits(seconds / 60)}:${twoDigits(seconds)}`
}
