import { nextTick, onBeforeUnmount, type Ref } from 'vue'

/** For a list whose choice puts another one in its place: who has chosen with the keyboard goes on in that one. */
export function usePickedOn(list: Readonly<Ref<HTMLElement | null>>): void {
  onBeforeUnmount(() => {
    const place = list.value?.parentElement
    if (!list.value?.querySelector(':focus-visible')) return
    void nextTick(() => place?.querySelector<HTMLElement>('[data-picks] button')?.focus({ preventScroll: true }))
  })
}
