/** A category that still has items cannot go. */
import type { CategoryEntry } from '../../catalogue/categoryRegistry'
import type { CategoryDocument } from '../masterDocuments'
import type { FamilyMessages, FamilyRequests } from './familyRequests'
import type { FamilyForms } from './forms'

export interface CategoryMembers {
  AddCategoryData(category: FamilyForms['CategoryStruct']): void
  /** Without a list of sub-categories the store server keeps those that the category has. */
  updateCategory(category: CategoryDocument, subCat?: number[]): void
  DeleteCategory(entry?: CategoryEntry): void
}

type Screen = CategoryMembers & FamilyForms & FamilyMessages

export function installCategories(screen: Screen, { server, add, update, remove }: FamilyRequests): void {
  const members: CategoryMembers = {
    AddCategoryData(category) {
      const listed = screen.listOfSubCatInCat
      void add<Parameters<typeof server.createCategory>[0]>('categories', category, async typed => {
        // In place: after a refusal the form comes back with those that are stored by now.
        for (const entry of listed)
          if (entry.id < 0) entry.id = (await server.createSubCategory({ name: entry.name })).data.id
        return server.createCategory({ ...typed, subCat: listed.map(({ id }) => id) })
      })
    },
    updateCategory: (category, subCat) => void update('categories', { ...category, subCat }, server.updateCategory),
    DeleteCategory(entry) {
      if (!entry) return
      const { name, doc, itemCount } = entry
      if (itemCount <= 0) return void remove('categories', doc as CategoryDocument, server.deleteCategory)
      screen.displayMessage(
        'CategoryStructMsg',
        `category = '${name}' has ${itemCount} item, please delete item before deleting the category`
      )
    }
  }
  Object.assign(screen, members)
}
