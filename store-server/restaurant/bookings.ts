/** Tables and rooms are booked for a span of time, and never twice for one moment. */
import { refuse } from '../refusal'

/** In ms; the end itself is free again. */
export interface Span {
  start: number
  end: number
}

/** A form that opens with the present time takes a while to fill. */
const GRACE_MS = 10 * 60_000

export const overlaps = (one: Span, other: Span): boolean => one.start < other.end && other.start < one.end

export function checkSpan({ start, end }: Span, isNew = true): void {
  if (isNew && start < Date.now() - GRACE_MS) refuse('A booking can’t begin in the past.')
  if (end <= start) refuse('A booking must end after it begins.')
}
