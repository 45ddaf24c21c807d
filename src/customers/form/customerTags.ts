/** Words by which campaigns choose customers. They are stored with the form. */
import type { Services } from '../../core/services'
import type { StoredDocument } from '../../store-link/databases/storedDocument'
import type { CustomerKit } from '../customerControllerCommonSvc'

export interface CustomerTagsKit {
  /** All tags that the shop has given so far. */
  customerTags: readonly string[]
  /** False for a tag that the customer has already. */
  addTag(tag: string): boolean
  deleteTag(position: number): void
}

interface TagsDocument extends StoredDocument {
  tags?: string[]
}

export function installCustomerTags(screen: CustomerKit, services: Services): void {
  const tags = () => (screen.ElementStruct!.tags ??= [])

  const members: CustomerTagsKit = {
    customerTags: [],
    addTag(typed) {
      const tag = typed.trim()
      const isNew = !tags().includes(tag)
      if (!isNew) screen.showErrorPopUp('Tag already exists', 'Duplicate')
      else if (tag) tags().push(tag)
      return isNew
    },
    deleteTag: position => void tags().splice(position, 1)
  }
  Object.assign(screen, members)
  void readTags(services).then(known => void (screen.customerTags = known))
}

/** A shop that has given no tag yet has no document of them. */
async function readTags({ pouchQuerySvc, tendrikPouchSvc }: Services): Promise<readonly string[]> {
  const maindb = tendrikPouchSvc.getThisLocalPouchDB('maindb')
  const known = await (maindb &&
    pouchQuerySvc.queryDocById<TagsDocument>('customers_tags', maindb).catch(() => undefined))
  return known?.tags ?? []
}
