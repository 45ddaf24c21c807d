/** The purchase and sales taxes of the item in the form, and what a tax slab excludes. */
import type { Services } from '../../core/services'
import type { CommonUtils } from '../../common/screenKit'
import type { TaxDocument } from '../../master-data/masterDocuments'
import { REFUSAL_MS, type EditorBase } from './editorBase'
import { sidesOf, type Id } from './records'

export interface TaxesKit {
  purchaseTaxes: TaxDocument[]
  salesTaxes: TaxDocument[]
  /** Why the last purchase tax, or sales tax, was refused. */
  taxExistMessage: string
  salesTaxExistMessage: string
  addPurchaseTax(tax: TaxDocument | undefined, slabId?: Id): void
  addSalesTax(tax: TaxDocument | undefined, slabId?: Id): void
  removePurchaseTax(position: number): void
  removeSalesTax(position: number): void
  /** True, after telling why, when the item can have no slab. */
  checkIsPurchaseTaxHasGST(
    purchaseTaxes: readonly TaxDocument[],
    salesTaxes: readonly TaxDocument[],
    isPurchaseInclusive?: boolean,
    isSalesInclusive?: boolean
  ): boolean
  /** True while a price is said to include a tax that is not chosen. */
  checkTaxVal(): boolean

  /** Numbered rows, of the new item or the edited one. */
  taxes: { id: string }[]
  /** @unused */
  addNewTax(isEdit?: boolean): void
  /** @unused */
  removeTax(position: number, isEdit?: boolean): void
}

export type TaxesHost = EditorBase & TaxesKit

const SIDES = {
  purchase: { list: 'purchaseTaxes', other: 'salesTaxes', message: 'taxExistMessage' },
  sales: { list: 'salesTaxes', other: 'purchaseTaxes', message: 'salesTaxExistMessage' }
} as const

/** A slab is this tax with a percent that depends on the price. */
const isSlabTax = ({ name }: TaxDocument) => name === 'GST'
const validateTax = (tax: TaxDocument, list: readonly TaxDocument[]) => !list.some(({ name }) => name === tax.name)

export function installTaxes(screen: TaxesHost, commonUtils: CommonUtils, { appState }: Services): void {
  function refusalOf(tax: TaxDocument, list: readonly TaxDocument[], slabId?: Id): string {
    if (!validateTax(tax, list)) return `${tax.name} is already added. `
    if (isSlabTax(tax) && slabId) return `Remove slab before adding tax ${tax.name}`
    return screen.viewItem.edit && list.some(({ id }) => id === tax.id) ? `${tax.name} is already added ` : ''
  }

  function add(side: keyof typeof SIDES, tax: TaxDocument | undefined, slabId?: Id): void {
    if (!tax) return
    const { list, other, message } = SIDES[side]
    const refusal = refusalOf(tax, screen[list], slabId)
    if (refusal) return commonUtils.showFlashMessage(refusal, REFUSAL_MS, message)
    screen[list].push(tax)
    const leadingSide = screen.viewItem.edit ? 'sales' : 'purchase'
    const isCopied = appState.mergedConfigurationsData?.tax?.identicalPurchaseSalesTax && side === leadingSide
    if (isCopied && validateTax(tax, screen[other])) screen[other].push(tax)
  }

  const rowsOf = (isEdit?: boolean) => (isEdit ? (screen.myItem.taxes ??= []) : screen.taxes)

  const members: TaxesKit = {
    purchaseTaxes: [],
    salesTaxes: [],
    taxExistMessage: '',
    salesTaxExistMessage: '',
    addPurchaseTax: (tax, slabId) => add('purchase', tax, slabId),
    addSalesTax: (tax, slabId) => add('sales', tax, slabId),
    removePurchaseTax: position => void screen.purchaseTaxes.splice(position, 1),
    removeSalesTax: position => void screen.salesTaxes.splice(position, 1),
    checkIsPurchaseTaxHasGST(purchaseTaxes, salesTaxes, isPurchaseInclusive, isSalesInclusive) {
      const refusal = slabRefusal(purchaseTaxes, salesTaxes, isPurchaseInclusive || isSalesInclusive)
      if (refusal) screen.showErrorPopUp(refusal)
      return Boolean(refusal)
    },
    checkTaxVal() {
      const item = screen.editingExistingItem ? screen.myItem : screen.ItemStruct
      // A side that the form does not show could never be mended.
      const { isBought, isSold } = sidesOf(item, appState.appType)
      const lacksPurchaseTax = isBought && item.bPPTaxInclusive && !screen.purchaseTaxes.length
      return Boolean(lacksPurchaseTax || (isSold && item.bSPTaxInclusive && !screen.salesTaxes.length))
    },
    taxes: [],
    addNewTax: isEdit => void rowsOf(isEdit).push({ id: `tax${rowsOf(isEdit).length + 1}` }),
    removeTax: (position, isEdit) => void rowsOf(isEdit).splice(position, 1)
  }
  Object.assign(screen, members)
}

function slabRefusal(purchaseTaxes: readonly TaxDocument[], salesTaxes: readonly TaxDocument[], isInclusive?: boolean) {
  if (isInclusive) return 'Failed to add slab, Please Remove inclusive taxs and try again!'
  if (purchaseTaxes.some(isSlabTax))
    return 'GST already added for purchase tax, Please remove from purchase tax and try again!'
  return salesTaxes.some(isSlabTax)
    ? 'GST already added for sales tax, Please remove from sales tax and try again!'
    : ''
}
