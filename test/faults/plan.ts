/** Which jobs the day has, and the fault that each meets. */
import { sumOf, type KindOfWrite, type StoredDocument, type Visit } from './kindOfWrite'

export type Step = 'scan' | 'payment' | 'completion'
/** From 0 to 1. */
export type Random = () => number

const SHARE_WITH_FAULT = 0.6

/** Fault → the steps that it hits, and how often in comparison. A kill costs every device seconds. */
const FAULTS = {
  requestLost: { steps: ['scan', 'payment', 'completion'], weight: 4 },
  replyLost: { steps: ['scan', 'payment', 'completion'], weight: 4 },
  /** The connection ends without a byte of the reply: browsers then send the request again by themselves. */
  connectionReset: { steps: ['scan', 'payment', 'completion'], weight: 3 },
  slowReply: { steps: ['scan', 'payment', 'completion'], weight: 2 },
  /** The next customer's first item is scanned while the reply is on its way. */
  scanDuringSlowReply: { steps: ['completion'], weight: 2 },
  doubleClick: { steps: ['payment', 'completion'], weight: 5 },
  doubleEnter: { steps: ['payment', 'completion'], weight: 5 },
  reloadBefore: { steps: ['payment', 'completion'], weight: 1.5 },
  reloadDuring: { steps: ['completion'], weight: 1 },
  killBefore: { steps: ['completion'], weight: 0.4 },
  killDuring: { steps: ['completion'], weight: 1.2 }
} satisfies Record<string, { steps: Step[]; weight: number }>

export interface Fault {
  kind: keyof typeof FAULTS
  step: Step
  /** From 0 to 1: the moment of a kill, the gap of a double press, which of the scans. */
  timing: number
  hasStruck?: boolean
}

interface Day {
  amount: number
  seed: number
  /** Of "kind:fault@step". */
  chosen: RegExp
}

export function planVisits(kinds: KindOfWrite[], documents: StoredDocument[], { amount, chosen, seed }: Day): Visit[] {
  const random = randomNumbers(seed)
  const makers = kinds
    .map(kind => ({ kind, faults: faultsOf(kind, chosen), makeJob: kind.prepare(documents, random) }))
    .filter(({ faults }) => faults.length)
  const visits = new Map<string, Visit>()
  while (visits.size < amount) {
    // In turn, so that a short day has every kind.
    const { faults, kind, makeJob } = makers[visits.size % makers.length]
    const fault = random() < SHARE_WITH_FAULT ? drawFault(faults, random) : undefined
    const job = makeJob(fault)
    const key = `${kind.name} ${job.key}`
    if (!visits.has(key)) visits.set(key, { number: visits.size + 1, kind, job, fault, told: [] })
  }
  return [...visits.values()]
}

export const faultsOf = ({ calls, name }: KindOfWrite, chosen: RegExp) =>
  Object.entries(FAULTS)
    .flatMap(([kind, { steps, weight }]) => steps.map(step => ({ kind: kind as Fault['kind'], step, weight })))
    .filter(({ kind, step }) => calls[step] && chosen.test(`${name}:${kind}@${step}`))

function drawFault(faults: ReturnType<typeof faultsOf>, random: Random): Fault | undefined {
  let place = random() * sumOf(faults.map(({ weight }) => weight))
  const drawn = faults.find(({ weight }) => (place -= weight) < 0)
  return drawn && { kind: drawn.kind, step: drawn.step, timing: random() }
}

export const oneOf = <Value>(values: readonly Value[], random: Random): Value =>
  values[Math.floor(random() * values.length)]

function randomNumbers(seed: number): () => number {
  let state = seed >>> 0
  return () => {
    state = (state + 0x6d2b79f5) >>> 0
    let mixed = Math.imul(state ^ (state >>> 15), state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
}
