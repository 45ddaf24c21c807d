/**
 * One shop under trial: the store server with three people signed in, the model of its books, and what the run has
 * to say. Steps (`steps/`) change both sides; rules (`rules/`) compare them.
 */
import type { AppType } from '../../store-server/appTypes'
import type { StoredDocument } from '../../store-server/documents'
import type { SettingsDocument } from '../../store-server/settings/defaultSettings'
import { startStoreServer, type StoreServer } from '../../store-server/storeServer'
import type { CartAnswer } from './answers'
import { changedPaths } from './changedPaths'
import { exact, ONE, ZERO, type Amount, type Fraction } from './fractions'
import { versionShown } from './sharedSales'
import { newCart, type Bill, type Cart, type Kind, type Order } from './model'

/** Somebody at a device of his own. */
export interface Session {
  name: string
  id: string
  sale: Cart
  purchase: Cart
  /** The last answers of the store server. */
  shown: Record<Kind, CartAnswer>
  /** All that it has answered about the sale that is open. */
  views: View[]
}

/** The sale as a till has shown it, after so many changes. */
export interface View {
  sale: Cart
  changes: number
  version?: number
}

export interface ShopOptions {
  appType: AppType
  /** Where its data stays; absent: in memory. */
  folder?: string
  /** Steps and rules that are known to fail. */
  leftOut: ReadonlySet<string>
}

/** Model and store server have parted, so all that follows would be wrong too: the shop is given up. */
export class Parted extends Error {}

/** The order of a change: the stock of each lot, by how much. */
export type StockChange = [lot: string, change: Fraction]

export class Shop {
  /** By the broken rule: the figures that show it. */
  readonly failures = new Map<string, string>()
  /** What people did, in words. */
  readonly story: string[] = []
  calls = 0

  /** The store server's main database, as it was after the last step. */
  docs: Record<string, StoredDocument> = {}
  settings!: SettingsDocument

  // The model
  readonly stock = new Map<string, Fraction>()
  /** Serial number to its lot; nothing while it is out of the shop. */
  readonly serials = new Map<string, string | undefined>()
  readonly bills: Bill[] = []
  readonly parked = new Map<number, Cart>()
  readonly orders: Order[] = []
  /** By the number of the order. */
  readonly deliveries = new Map<number, Cart>()
  /** By the id of an approved production plan. */
  readonly plans = new Map<string, StockChange[]>()
  readonly sessions = ['A', 'B', 'C'].map((name): Session => ({
    name,
    id: '',
    sale: newCart(),
    purchase: newCart(),
    shown: {} as Session['shown'],
    views: []
  }))

  /** Tells kinds of shops apart in the names of rules. */
  circumstance = ''
  private lastChange: number | string = 0
  /** The paths that the running step may change: those of answered calls, and those of the next one. */
  private expected: RegExp[] = []
  private expectedNext: RegExp[] = []
  private unexpected: string[] = []

  private constructor(
    readonly options: ShopOptions,
    public server: StoreServer
  ) {}

  static async open(options: ShopOptions): Promise<Shop> {
    return new Shop(options, await startStoreServer(options))
  }

  async restart(): Promise<void> {
    await this.server.close()
    this.server = await startStoreServer(this.options)
  }

  tell(text: string): void {
    this.story.push(text)
  }

  /** For a difference that stays where it is. */
  check(holds: boolean, rule: string, figures: string): void {
    if (holds || this.options.leftOut.has(rule)) return
    const name = rule + this.circumstance
    if (!this.failures.has(name)) this.failures.set(name, figures)
  }
  /** For a difference that would go through all that follows. */
  insist(holds: boolean, rule: string, figures: string): void {
    this.check(holds, rule, figures)
    if (!holds) throw new Parted()
  }

  beginStep(): void {
    this.expected = []
    this.expectedNext = []
    this.unexpected = []
  }
  /** The running step may change these paths: `item_3.info.salesTaxes`. All others have to stay as they are. */
  expectChanges(...patterns: string[]): void {
    this.expectedNext.push(...patterns.map(pattern => new RegExp(`^${pattern}`)))
  }

  /** Stock that runs out or comes back may change what the item's card shows. Absent: the stock of any item. */
  expectStock(item_id: number | string = '\\d+'): void {
    this.expectChanges(`inventory_${item_id}\\.`, `item_${item_id}\\.info\\.unitsInfo\\.`)
  }

  /**
   * Reads what the step has changed, and gives what it had no business to. A step that goes on with changed documents
   * calls it too.
   */
  async readChanges(): Promise<string[]> {
    const changes = await this.server.databases.maindb.changes<StoredDocument>({
      since: this.lastChange,
      include_docs: true
    })
    this.lastChange = changes.last_seq
    const changed = changes.results.flatMap(({ id, doc, deleted }) => {
      const before = this.docs[id]
      if (deleted) delete this.docs[id]
      else this.docs[id] = doc!
      return changedPaths(id, before, this.docs[id])
    })
    const expected = [...this.expected, ...this.expectedNext]
    this.unexpected.push(...changed.filter(change => !expected.some(pattern => pattern.test(change))))
    return this.unexpected
  }

  /** Gives the answer, or nothing for a refusal. A refusal is in order only where it matches `fair`. */
  async ask<Answer = unknown>(
    who: Session,
    verb: string,
    address: string,
    input: object = {},
    fair?: RegExp
  ): Promise<Answer | undefined> {
    this.calls++
    const isRead = verb === 'GET'
    const shownVersion = address.startsWith('sales/') && versionShown(who)
    const query = { ...(isRead && input), ...(shownVersion && { shownVersion }) } as Record<string, string>
    const reply = await fetch(`${this.server.url}/${address}?${new URLSearchParams(query).toString()}`, {
      method: verb,
      headers: { 'content-type': 'application/json', mappsessionid: who.id },
      body: isRead ? undefined : JSON.stringify(input)
    })
    const answer = (await reply.json()) as Answer
    const refusal = refusalIn(answer)
    if (!refusal) this.expected.push(...this.expectedNext)
    this.expectedNext = []
    if (!refusal) return answer
    this.tell(`   refused: ${refusal}`)
    const words = refusal.replace(/Item\d+|S\d+|-?[\d.]*\d/g, '#')
    this.check(Boolean(fair?.test(`${reply.status} ${refusal}`)), `${address} is accepted: "${words}"`, refusal)
    return undefined
  }

  /** For calls that no shop refuses. */
  async done<Answer = unknown>(...call: Parameters<Shop['ask']>): Promise<Answer> {
    const answer = await this.ask<Answer>(...call)
    if (answer === undefined) throw new Parted()
    return answer
  }

  /** Each at a device of his own, which the store server knows again. */
  async signIn(who: Session): Promise<void> {
    const input = { username: 'admin', password: 'admin', clientId: who.name }
    who.id = (await this.done<{ sessionID: string }>(who, 'POST', 'login/loginRestApi', input)).sessionID
  }

  async changeSettings(change: (settings: SettingsDocument) => void): Promise<void> {
    const [who] = this.sessions
    this.settings = await this.done(who, 'GET', 'applicationSettings/getApplicationSettings')
    change(this.settings)
    await this.ask(who, 'PUT', 'applicationSettings/updateApplicationSettings', this.settings)
  }

  ofType<Doc extends StoredDocument>(type: string): Doc[] {
    return Object.values(this.docs).filter((doc): doc is Doc => doc._id.startsWith(`${type}_`) && !doc.deleted)
  }

  digits(): number {
    return Number(this.settings.numberFormat.decimalDigits)
  }
  /** The smallest amount of money. */
  coin(): Fraction {
    return ONE.over(10 ** this.digits())
  }

  moveStock(lot: string, change: Amount): void {
    this.stock.set(lot, (this.stock.get(lot) ?? ZERO).plus(exact(change)))
  }
}

/** Some refusals are texts, others records. Texts that say what was done are none. */
function refusalIn(answer: unknown): string | undefined {
  if (typeof answer === 'string') return /rejected\.$/.test(answer) ? undefined : answer
  const { error } = answer as { error?: string | { message?: string } }
  return typeof error === 'object' ? error.message : error
}
