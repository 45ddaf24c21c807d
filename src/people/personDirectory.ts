/**
 * Everybody of one kind (customers, suppliers) whom the shop knows, as short records that
 * follow the shop's documents. Full records are read from the device's database on demand.
 */
import type { Services } from '../core/services'
import type { DocumentCollection, PouchDbItem } from '../store-link/databases/documentCollection'
import type { ChangeListener } from '../store-link/databases/pouchPreChangesHelper'
import type { PersonDocument } from './personDocument'
import { searchable, type SearchablePerson } from './personSearch'
import { termDaysOf } from './termDays'

/** An entry of the list. Each change of the person's document makes a new one. */
export type ListedPerson = PouchDbItem<SearchablePerson>

export interface PersonDirectory<Doc extends PersonDocument> {
  readonly persons: DocumentCollection<SearchablePerson>
  getById(personId: number | string): ListedPerson | undefined
  /** The payment terms of a listed person. They stand beside the list, whose entries are exported whole. */
  getTermDays(personId: number | string): number | undefined
  /** Reads the document. When that fails it gives the database's error, which has no `person_id`. */
  getFullDoc(documentId: string): Promise<Partial<Doc>>
  /** Called after each batch of changes of this type. One hook a type. */
  registerForRenderApply(docType: string, hook: () => void): void
  unregisterRenderApply(docType: string): void
}

/** `also` gets the same changes, for everything else that is made from the whole documents. */
export function personDirectory<Doc extends PersonDocument>(
  services: Services,
  docType: 'customer' | 'supplier',
  also?: ChangeListener<Doc>
): PersonDirectory<Doc> {
  const { formatElementDocSvc, pouchChangesEventHelper, pouchPreChangesHelper, pouchQuerySvc, tendrikPouchSvc } =
    services
  const persons = pouchChangesEventHelper.createCollection<SearchablePerson>()
  const termDays = new Map<string, number | undefined>()
  const hooks = new Map<string, () => void>()

  function batchDone(): void {
    persons.raiseVersion()
    also?.batchDone?.()
    hooks.get(docType)?.()
  }

  pouchPreChangesHelper.listenToMainDBChanges<Doc>(docType, {
    handle(change) {
      const { id, doc, isRemoved } = change
      if (isRemoved) persons.remove(id)
      else persons.put(searchable(formatElementDocSvc.formatShortElement(doc)))
      termDays.set(id, isRemoved ? undefined : termDaysOf(doc))
      also?.handle(change)
    },
    reset() {
      persons.clear()
      termDays.clear()
      also?.reset()
      batchDone()
    },
    batchDone
  })

  return {
    persons,
    getById: personId => persons.get(`${docType}_${personId}`),
    getTermDays: personId => termDays.get(`${docType}_${personId}`),
    async getFullDoc(documentId) {
      const maindb = tendrikPouchSvc.getThisLocalPouchDB('maindb')
      if (!maindb) return {}
      return pouchQuerySvc.queryDocById<Doc>(documentId, maindb).catch((error: object) => error)
    },
    registerForRenderApply: (type, hook) => void hooks.set(type, hook),
    unregisterRenderApply: type => void hooks.delete(type)
  }
}
