/**
 * Arrow keys move in whatever one picks from: every q-list, and the children of an element with the
 * attribute `data-picks` (cards, tiles, rows of a table). Down leads into it from the search box,
 * and up from its top leads back.
 */
const LIST = '.q-list, [data-picks]'
const SEARCH_BOX = '.search-field input'
const CONTROL = ':is(button, a[href], [tabindex="0"]):not([disabled], [aria-disabled="true"])'
/** These elements use the arrow keys themselves. */
const ENTRY = 'input, textarea, select, .q-field, [role=radio], [role=slider], [role=tab]'

export function followArrowKey(event: KeyboardEvent): void {
  const { altKey, ctrlKey, defaultPrevented, key, metaKey, shiftKey, target } = event
  if (defaultPrevented || altKey || ctrlKey || metaKey || shiftKey) return
  if (!key?.startsWith('Arrow') || !(target instanceof HTMLElement)) return
  const next = destination(target, key)
  if (!next) return
  event.preventDefault()
  next.focus()
}

function destination(from: HTMLElement, key: string): HTMLElement | undefined {
  // A window or a menu has the focus itself until one of its controls gets it.
  const isBeforeList = from.matches(`${SEARCH_BOX}, .q-menu, .q-dialog__inner`)
  if (isBeforeList) return key === 'ArrowDown' ? firstPickAfter(from) : undefined

  const list = from.closest(LIST)
  if (!list || from.closest(ENTRY)) return undefined
  const rows = rowsOf(list)
  const position = rows.findIndex(row => row.contains(from))
  if (position < 0) return undefined
  const row = neighbour(rows, position, key)
  if (row) return controlOf(row)
  return key === 'ArrowUp' ? shownAround(list, SEARCH_BOX).findLast(box => comesAfter(list, box)) : undefined
}

function firstPickAfter(from: Element): HTMLElement | undefined {
  const lists = shownAround(from, LIST).filter(list => comesAfter(list, from))
  const [row] = lists.flatMap(rowsOf)
  return row && controlOf(row)
}

/** By where they are drawn, since the number of cards in a line depends on the width. */
function neighbour(rows: HTMLElement[], position: number, key: string): HTMLElement | undefined {
  const isForward = key === 'ArrowDown' || key === 'ArrowRight'
  const ahead = isForward ? rows.slice(position + 1) : rows.slice(0, position).reverse()
  const { left, top } = rows[position].getBoundingClientRect()
  const isInColumn = (row: Element) => Math.abs(row.getBoundingClientRect().left - left) < 1
  if (key === 'ArrowLeft' || key === 'ArrowRight') return rows.every(isInColumn) ? undefined : ahead[0]
  return ahead.find(isInColumn) ?? ahead.findLast(row => row.getBoundingClientRect().top !== top)
}

function rowsOf(list: Element): HTMLElement[] {
  const rows = list.querySelectorAll<HTMLElement>(list.matches('[data-picks]') ? ':scope > *' : '.q-item')
  return [...rows].filter(row => isShown(row) && controlOf(row))
}

/** A row is either a button itself, or it holds some, of which the main one stands last. */
const controlOf = (row: HTMLElement) =>
  row.matches(CONTROL) ? row : [...row.querySelectorAll<HTMLElement>(CONTROL)].at(-1)

function shownAround(element: Element, selector: string): HTMLElement[] {
  const place = element.closest('.q-menu, .q-dialog, .q-drawer, .q-page-container')
  return [...(place?.querySelectorAll<HTMLElement>(selector) ?? [])].filter(isShown)
}

const isShown = (element: Element) => element.getClientRects().length > 0

const comesAfter = (element: Element, other: Element) =>
  Boolean(other.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING)
