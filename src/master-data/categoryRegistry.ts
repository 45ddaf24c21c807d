/** The item catalogue counts the items of each category; names and documents come from here. */
import type { Services } from '../app/services'
import type { PouchDbItem } from '../store-link/databases/documentCollection'
import type { CategoryDocument } from './masterDocuments'

type ListedCategory = PouchDbItem<CategoryDocument>

/** The catalogue's part in it: `itemDataSvcV2`. */
interface CategoryRegistry {
  updateCategoryName(categoryId: number, name: string, category: ListedCategory, isRemoved?: boolean): unknown
}

type MaybeCatalogue = Services & { readonly itemDataSvcV2?: CategoryRegistry }

export function tellCatalogue(services: MaybeCatalogue) {
  return (documentId: string, category: ListedCategory, isRemoved: boolean): void => {
    const id = Number.parseInt(services.utilsSvc.getId(documentId) || '', 10)
    if (!id) services.loggerSvc.error('id should be a non-zero number')
    services.itemDataSvcV2?.updateCategoryName(id, category.name ?? '', category, isRemoved)
  }
}
