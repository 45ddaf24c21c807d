const CONTROL = 'button, a, label, .q-item, .q-field, .q-checkbox, .q-radio, .q-toggle, .q-tab, tr'

/**
 * For the capture phase of every click. The first half of a double tap opens a screen or a window; the
 * second must not press what has come under the hand meanwhile: a card, "Submit" or "Delete".
 */
export function strayTapGuard(): (click: MouseEvent) => void {
  let tapped: Element | undefined
  return click => {
    const target = click.target as Element
    if (click.detail < 2) tapped = target.closest(CONTROL) ?? target
    else if (!tapped?.contains(target)) {
      click.stopPropagation()
      click.preventDefault()
    }
  }
}
