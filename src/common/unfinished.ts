/**
 * What somebody has typed and not yet added or sent: the figures of a cart line, a name beside its "Add". Whoever goes
 * on has it taken first, so that what stands in a field is what is booked. The piece that holds it says how, and no
 * button has to know of it:
 *
 *   const form = useTemplateRef<HTMLElement>('form')
 *   useUnfinished(() => form.value, () => !name.value || add(name.value))
 *
 * `finish` is called before a button, tab or entry beside the piece does anything, and before a scan or a search. It gives
 * - true: go on. So it has to be when nothing is typed;
 * - false: stop. It has shown why, at that place (`check()` of a `FormFrame` does that) or in a popup;
 * - a promise of either: the press waits for it, and what was pressed shows that.
 *
 * Nothing holds up the ways out: Back, the menu, "Close", and whatever else has the attribute `data-leaves`, such as a
 * form's "Cancel". What is lost by them is a question for `GOBACK.askBeforeLeaving`.
 */
import { onScopeDispose } from 'vue'

type Place = () => Element | null | undefined

interface Piece {
  /** It is to be finished before this control does anything. */
  isBefore(control: Element): boolean
  finish(): boolean | Promise<boolean>
  /** A second press waits for the same answer. */
  finishing?: Promise<boolean>
}

const GOES_ON = 'button, a, [role=button], [role=tab], .q-item--clickable'
const LEAVES = '[data-leaves]'
export const WINDOW = '.q-dialog, .q-menu'

/** Of the page on show; an inner piece stands behind the one around it. */
const pieces: Piece[] = []
/** Of all presses that wait only the last one goes on. */
let waiting: { control: HTMLElement } | undefined
let isPressedAgain = false

export function useUnfinished(place: Place, finish: Piece['finish']): void {
  usePiece({ isBefore: control => isBeside(place(), control), finish })
}

/** For what only the buttons in the place have to wait for. */
export function useUnfinishedFor(place: Place, finish: Piece['finish']): void {
  usePiece({ isBefore: control => place()?.contains(control) === true, finish })
}

function usePiece(piece: Piece): void {
  pieces.push(piece)
  onScopeDispose(() => void pieces.splice(pieces.indexOf(piece), 1))
}

/** For the capture phase of every click. Enter on a button or in a form makes one too. */
export function finishBeforePress(click: MouseEvent): void {
  const control = (click.target as Element).closest<HTMLElement>(GOES_ON)
  if (!control || isPressedAgain || click.defaultPrevented || control.closest(LEAVES)) return
  const isFinished = finishBeside(control)
  if (isFinished === true) return
  click.preventDefault()
  click.stopPropagation()
  endWait()
  if (isFinished) void pressWhen(isFinished, control)
}

async function pressWhen(isFinished: Promise<boolean>, control: HTMLElement): Promise<void> {
  const press = (waiting = { control })
  // The styles show it, as a button shows its `loading`.
  control.setAttribute('aria-busy', 'true')
  const mayGoOn = await isFinished
  if (waiting !== press) return
  endWait()
  if (mayGoOn) pressAgain(control)
}

function endWait(): void {
  waiting?.control.removeAttribute('aria-busy')
  waiting = undefined
}

/** For what goes on without a click: a scan, or Enter in a search box. Gives whether it did. */
export function finishBefore(from: Element, goOn: () => unknown): boolean | Promise<boolean> {
  const goOnIf = (isFinished: boolean) => {
    if (isFinished) goOn()
    return isFinished
  }
  const isFinished = finishBeside(from)
  return isFinished instanceof Promise ? isFinished.then(goOnIf) : goOnIf(isFinished)
}

/** At once, unless a piece has to wait: scans come fast. */
function finishBeside(control: Element): boolean | Promise<boolean> {
  // The outer piece may wait for what the inner one sends.
  const answers = pieces.toReversed().map(piece => !piece.isBefore(control) || finish(piece))
  if (answers.includes(false)) return false
  const awaited = answers.filter(answer => answer instanceof Promise)
  return !awaited.length || Promise.all(awaited).then(all => all.every(Boolean))
}

/** What is typed below a window was taken, or has stopped the press, before that opened. */
function isBeside(place: Element | null | undefined, control: Element): boolean {
  if (!place) return false
  return place.closest(WINDOW) === control.closest(WINDOW) && !place.contains(control)
}

function finish(piece: Piece): boolean | Promise<boolean> {
  if (piece.finishing) return piece.finishing
  const isFinished = piece.finish()
  if (isFinished instanceof Promise) piece.finishing = isFinished.finally(() => delete piece.finishing)
  return piece.finishing ?? isFinished
}

/** Not when a message has come over it meanwhile: that is to be read first. */
function pressAgain(control: HTMLElement): void {
  const topmost = [...document.querySelectorAll('.q-dialog')].at(-1)
  if (!control.isConnected || (topmost && !topmost.contains(control))) return
  isPressedAgain = true
  // As a finger or mouse does.
  control.focus()
  control.click()
  isPressedAgain = false
}
