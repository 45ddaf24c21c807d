/** Orders and quotations in memory for as long as they are open. The store server alone writes them. */
import { watch } from 'vue'
import type { Services } from '../../core/services'
import type { PouchDbItem } from '../../store-link/databases/documentCollection'
import type { StoredDocument } from '../../store-link/databases/storedDocument'

export interface OrderDocument extends StoredDocument {
  orderStatus?: string
}

export interface OpenDocuments<Doc extends OrderDocument> {
  /** In order of arrival. */
  getAllDocs(): readonly PouchDbItem<Doc>[]
  /** @unused By the number behind the type in its id. */
  getDocById(id: number | string): PouchDbItem<Doc> | undefined
  /** Called after each batch of changes of this type. One hook a type. */
  registerForRenderApply(docType: string, hook: () => void): void
  unregisterRenderApply(docType: string): void
}

export function openDocuments<Doc extends OrderDocument>(
  { appLifetime, pouchChangesEventHelper }: Services,
  docType: string,
  closingStatuses: readonly string[],
  onArrival?: (doc: Doc) => void
): OpenDocuments<Doc> {
  const hooks = new Map<string, () => void>()
  const collection = pouchChangesEventHelper.initCollection2<Doc>(docType, {
    pop: ({ orderStatus = '' }) => closingStatuses.includes(orderStatus),
    postProcessing: (_id, doc, isRemoved) => isRemoved || onArrival?.(doc)
  })
  const callHook = () => hooks.get(docType)?.()
  appLifetime.onStop(watch(() => collection.version, callHook, { flush: 'sync' }))

  return {
    getAllDocs: () => collection.list,
    getDocById: id => collection.get(`${docType}_${id}`),
    registerForRenderApply: (type, hook) => void hooks.set(type, hook),
    unregisterRenderApply: type => void hooks.delete(type)
  }
}
