/**
 * The sub-categories of a category. They are documents of their own, which several categories
 * may list: one that no category lists any more is deleted.
 */
import type { Services } from '../../core/services'
import type { CommonValidationKit } from '../../common/screenKit'
import { overPresent } from '../../store-link/databases/presentData'
import type { MasterDataReply } from '../AppSettingServerApis'
import type { CategoryDocument, SubCategoryDocument } from '../masterDocuments'
import type { FamilyMessages } from './familyRequests'
import type { FamilyForms } from './forms'
import type { InlineEdit } from './inlineEdit'
import type { CategoryList, MasterLists } from './masterLists'
import { masterWrites } from './masterWrites'

export interface SubCategoryMembers {
  /** Lists it in the category, or in the one that is being added. */
  addSubCategory(name: string, category?: CategoryDocument): Promise<void>
  updateSubCategory(subCategory: SubCategoryDocument, name: string): Promise<void>
  removeSubCategory(subCategory: SubCategoryDocument, category: CategoryDocument): Promise<void>
}

type Screen = SubCategoryMembers &
  CommonValidationKit &
  FamilyForms &
  FamilyMessages &
  InlineEdit &
  MasterLists &
  CategoryList

export interface ApplicatioSettingsCommonCntrlrSvcExt {
  /**
   * Puts the three members on the screen; it returns nothing.
   */
  ApplicatioSettingsCommonCntrlrSvcFuncExt(screen: Screen): void
}

export function ApplicatioSettingsCommonCntrlrSvcExt(services: Services): ApplicatioSettingsCommonCntrlrSvcExt {
  return {
    // The members look up `screen.displayMsg` and the lists only when they are called, so these
    // may be installed on the screen after this has run, as the message members are.
    ApplicatioSettingsCommonCntrlrSvcFuncExt: screen => void Object.assign(screen, subCategoryMembers(screen, services))
  }
}

function subCategoryMembers(screen: Screen, services: Services): SubCategoryMembers {
  const server = masterWrites(services)
  // Passes no form, so nothing is emptied, and the text shows only when the status is "OK".
  const tell = (reply: MasterDataReply, text: string) => screen.displayMsg(reply, undefined, 'CategoryStructMsg', text)

  // Compares names exactly, so "Tea" and "tea" are two sub-categories. An existing document is
  // shared; otherwise the server creates one, and its number is awaited because the category lists
  // numbers.
  async function existingOrNew(name: string): Promise<{ id: number; name: string }> {
    const known = screen.allSubCategoryList.find(subCategory => subCategory.name === name)
    return known ?? { id: (await server.createSubCategory({ name })).data.id, name }
  }

  /** Leaves what else was typed about the category unsaved. */
  async function list(category: CategoryDocument, subCat: number[]): Promise<MasterDataReply> {
    // A copy from before the change: it is the base of the comparison and holds the old list for
    // the way back.
    const opened = { ...category }
    // Shown on the screen at once, before the server has answered.
    category.subCat = subCat
    try {
      // The two versions differ in `subCat` alone, so that is the only change handed over.
      const changed = await overPresent(services, { id: category._id }, opened, { ...opened, subCat })
      // Taken from the document that is sent, whose list need not equal the one passed in.
      const stored = { subCat: changed.subCat }
      Object.assign(category, stored)
      const reply = await server.updateCategory(changed)
      // Whoever leaves the form now loses none of it.
      if (screen.entryAsOpened._id === category._id) Object.assign(screen.entryAsOpened, stored)
      return reply
    } catch (error) {
      // Puts the old list back on failure and passes the error on, so no success message follows.
      category.subCat = opened.subCat
      throw error
    }
  }

  async function add(name: string, category?: CategoryDocument): Promise<void> {
    if (!category) return addToForm(name)
    const subCategory = await existingOrNew(name)
    const listed = category.subCat ?? []
    // A sub-category that was just created can't be listed yet, so this stops only known ones.
    if (listed.includes(subCategory.id)) return screen.showAlertPopup('', `${name} already exist`)
    tell(await list(category, [...listed, subCategory.id]), 'Sub-category successfully added')
  }

  /** A new one is created with its category, so that a form that is given up leaves nothing behind. */
  function addToForm(name: string): void {
    const listed = screen.listOfSubCatInCat
    if (listed.some(other => other.name === name)) return screen.showAlertPopup('', `${name} already exist`)
    const known = screen.allSubCategoryList.find(subCategory => subCategory.name === name)
    // A new one gets a provisional number below zero and below the others in the form: with 3 and
    // 7 listed it is -1, the next one -2, and an empty list also starts at -1. So it can't be
    // mistaken for a number already in the form.
    listed.push(known ?? { id: Math.min(0, ...listed.map(({ id }) => id)) - 1, name })
  }

  async function remove(subCategory: SubCategoryDocument, category: CategoryDocument): Promise<void> {
    // Counts within this category only; items of another category that shares the sub-category
    // don't prevent the removal.
    const counted = services.itemDataSvc
      .getSubCatategoryByCategoryId(category.id)
      .find(({ id }) => id === subCategory.id)
    if (counted?.itemCount) {
      return screen.showAlertPopup('Alert', 'This Sub-Category is used by some items in this category. Delete failed.')
    }
    // With sub-category 3 listed in categories 7 and 8, removing it from 7 keeps the document;
    // removing it from 8 afterwards deletes it.
    const isShared = screen.allCategories.some(
      ({ id, subCat }) => id !== category.id && subCat?.includes(subCategory.id)
    )
    // Comes before the category is changed: if the server refuses the deletion, the category keeps
    // its list.
    if (!isShared) await server.deleteSubCategory(subCategory)
    // `filter` makes a new array, so the old one stays intact for `list` to put back.
    const others = (category.subCat ?? []).filter(id => id !== subCategory.id)
    tell(await list(category, others), 'SubCategory succesfully deleted')
  }

  async function rename(subCategory: SubCategoryDocument, name: string): Promise<void> {
    // Sends a copy; the entry on the screen keeps its old name if the request fails.
    tell(await server.updateSubCategory({ ...subCategory, name }), 'SubCategory successfully updated')
  }

  return {
    // `runAlone` wraps the three entry points only; the functions inside call each other directly.
    addSubCategory: (name, category) => screen.runAlone(() => add(name, category)),
    updateSubCategory: (subCategory, name) => screen.runAlone(() => rename(subCategory, name)),
    removeSubCategory: (subCategory, category) => screen.runAlone(() => remove(subCategory, category))
  }
}
