/** What the run has to know of one kind of write: a sale, a purchase, a return. */
import type { Page } from 'playwright-core'
import type { StoredDocument } from '../../store-server/documents'
import type { Sight } from './inPage'
import type { Fault, Random, Step } from './plan'

export type { StoredDocument }

/** The shop's documents in the morning, and now. */
export interface Books {
  before: StoredDocument[]
  after: StoredDocument[]
}

export interface KindOfWrite {
  name: string
  /** On the home screen. */
  tile: string
  /** The calls that faults may hit. A step that it lacks gets none. */
  calls: Partial<Record<Step, RegExp>>
  /** Its screens and windows, each with a selector that only it has; the first that fits counts. */
  screens: Record<string, string>
  /** The question before the completion, unless it begins with "Confirm". */
  lastQuestion?: RegExp
  /** The message that the whole job is, or may be, stored: people enter it again unless they read this. */
  storedText: RegExp
  /** May change the shop's documents before the day begins. Gives what makes up one job, for the fault it is to meet. */
  prepare(documents: StoredDocument[], random: Random): (fault?: Fault) => Job
  /** What must hold whatever people did: each entry is a number of breaches. */
  breaches(books: Books, jobs: Job[]): Record<string, number>
  /** What its new documents say that they have done to stock and debts. All kinds together must explain the day's change. */
  movements(books: Books): Movement[]
}

/** `of`: an inventory, which changes in base units, or a customer or supplier, whose `credit_balance` does. */
export interface Movement {
  of: string
  by: number
}

export interface Job {
  /** By it what is stored is traced to the job: no two have the same. */
  key: string
  /** Scanned too early, while the job's completion is under way. */
  earlyScan: string
  /** What its person does on each of the kind's screens, and on "receipt". */
  steps(hands: Hands): Record<string, (sight: Sight) => Promise<unknown>>
  isStored(books: Books): boolean
  /** Each kind of harm, and whether this job has met it. */
  harm(books: Books): Record<string, boolean>
}

/** What a person can do during one job. */
export interface Hands {
  page: Page
  press(button: string): Promise<void>
  /** A press that writes, with what the plan has in store for it. */
  pressToWrite(button: string, step: Step): Promise<void>
  /** A press that opens the last question. Who presses twice does so here, and again there. */
  pressToAsk(button: string): Promise<void>
  scan(codes: string[]): Promise<void>
  /** Told a refusal twice, anybody starts the screen anew. */
  isStuck(): boolean
  startAnew(sight: Sight): Promise<void>
  /** Whether the job is stored, for whoever may have missed the message that says so. */
  isInBooks(): Promise<boolean>
  /** The receipt was seen. */
  finish(): void
  /** After a reset connection the person stays as long as the books take to show a second booking. True when so. */
  finishAndStay(): Promise<boolean>
  /** Finishes and stays too. */
  closeReceipt(): Promise<void>
}

/** One job of the day, and what came of it. */
export interface Visit {
  number: number
  kind: KindOfWrite
  job: Job
  fault?: Fault
  told: string[]
  /** The store server was killed meanwhile, for this visit or for another device's. */
  sawKill?: boolean
  isGivenUp?: boolean
}

export const ofType = <Doc extends StoredDocument>(documents: StoredDocument[], type: string): Doc[] =>
  documents.filter(({ _id }) => _id.startsWith(`${type}_`)) as Doc[]

export function newOfType<Doc extends StoredDocument>({ after, before }: Books, type: string): Doc[] {
  const old = new Set(before.map(({ _id }) => _id))
  return ofType<Doc>(after, type).filter(({ _id }) => !old.has(_id))
}

export const sumOf = (values: number[]): number => values.reduce((sum, value) => sum + value, 0)
export const differs = (one: number, other: number): boolean => Math.abs(one - other) > 0.005
