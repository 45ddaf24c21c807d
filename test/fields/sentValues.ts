/** Whether what stood in a field is in a call. */
import type { Request } from 'playwright-core'
import { isTime, numberOf, type Kind } from './field'

export function isSent(calls: readonly Request[], kind: Kind, value: string): boolean {
  return calls.some(call => {
    const query = Object.fromEntries(new URL(call.url()).searchParams)
    return partsOf([query, call.postData()]).some(part => (isTime(kind) ? isSameTime : isSameValue)(part, value))
  })
}

type Part = string | number

/** All texts and numbers of what was sent, however deep. */
function partsOf(sent: unknown): Part[] {
  if (typeof sent === 'string' && /^[[{]/.test(sent)) return partsOf(JSON.parse(sent))
  if (typeof sent === 'object' && sent) return Object.values(sent).flatMap(partsOf)
  return typeof sent === 'string' || typeof sent === 'number' ? [sent] : []
}

const ROUNDING = 1e-6

/** A name may be sent in capitals or within a longer text, such as a mail; a figure in another notation. */
function isSameValue(part: Part, value: string): boolean {
  const figure = numberOf(value)
  if (Number.isNaN(figure)) return String(part).toLowerCase().includes(value.trim().toLowerCase())
  return String(part)
    .split(/[\t\n,]/)
    .some(text => text.trim() !== '' && Math.abs(Number(text) - figure) < ROUNDING)
}

/** Sent as a text, or in seconds or milliseconds. */
function isSameTime(part: Part, value: string): boolean {
  if (String(part).startsWith(value)) return true
  const count = Number(part)
  const time = new Date(Number.isNaN(count) ? part : count < 1e11 ? count * 1000 : count)
  if (Number.isNaN(time.valueOf())) return false
  const local = new Date(time.valueOf() - time.getTimezoneOffset() * 60_000).toISOString()
  return local.includes(value)
}
