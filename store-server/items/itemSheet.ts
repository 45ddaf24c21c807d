/** The catalogue as a sheet, for the export and the import. Prices and stock are those of the base unit. */
import { z } from 'zod'
import { DEFAULT_PRICE_PROFILE_ID, NOS_UNIT_ID } from '../baseIds'
import type { CategoryDocument, InventoryDocument, ItemDocument } from '../documents'
import * as field from '../fields'
import { readInput } from '../readInput'
import { refuse, Refusal } from '../refusal'
import type { CallContext } from '../restCalls'
import { createItem } from './createItem'
import { itemFields } from './itemInput'

const sheetRow = z.object({
  Name: field.filledText(),
  'Category Name': field.filledText(),
  Barcode: field.optionalText,
  'Purchase Price': field.orElse(field.money, 0),
  MRP: field.orElse(field.money, 0),
  /** Goods without one would be given away. A shop that means that enters a 0. */
  'Selling Price': field.money,
  Quantity: field.orElse(field.quantity, 0)
})

type SheetRow = z.output<typeof sheetRow>

export const SHEET_HEADER = `${Object.keys(sheetRow.shape).join(',')}\r\n`

/** The header is the sheet's first line. */
const FIRST_ROW_NUMBER = 2

const profileOf = ({ settings }: CallContext) => settings.salesConfig.pProfileId || DEFAULT_PRICE_PROFILE_ID

export async function exportedRows(context: CallContext): Promise<SheetRow[]> {
  const { maindb } = context
  const categories = new Map((await maindb.list<CategoryDocument>('category')).map(({ id, name }) => [id, name]))
  const stock = new Map((await maindb.list<InventoryDocument>('inventory')).map(({ _id, quantity }) => [_id, quantity]))
  return (await maindb.list<ItemDocument>('item')).map(({ item_id, info }) => {
    const { purchasePrice, mrp, pProfilesData } = info.unitsInfo[info.baseUnitId]
    return {
      Name: info.name,
      'Category Name': categories.get(info.categoryId) ?? '',
      Barcode: info.item_number,
      'Purchase Price': purchasePrice,
      MRP: mrp,
      'Selling Price': (pProfilesData[profileOf(context)] ?? Object.values(pProfilesData)[0])?.sellingPrice ?? 0,
      Quantity: stock.get(`inventory_${item_id}`) ?? 0
    }
  })
}

/** A bad row is named; the others go in. */
export async function importRows(context: CallContext, rows: unknown[]): Promise<[string[], string[]]> {
  const categories = await context.maindb.list<CategoryDocument>('category')
  const imported = new Set<string>()
  const errors: string[] = []
  const successes: string[] = []

  async function importRow(row: SheetRow): Promise<void> {
    const category = categories.find(({ name }) => name.toLowerCase() === row['Category Name'].toLowerCase())
    if (!category) refuse(`The shop has no category "${row['Category Name']}".`)
    const key = JSON.stringify([row.Name, row.Barcode])
    const fields = fieldsOf(row, category.id, profileOf(context))
    if (imported.has(key) || !(await createItem(context, fields, [{ quantity: row.Quantity }])))
      refuse(`There is an item "${row.Name}" with this barcode already.`)
    imported.add(key)
    successes.push(`${row.Name} was created.`)
  }

  for (const [at, sent] of rows.entries()) {
    try {
      await importRow(readInput(sheetRow, sent))
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      errors.push(`Row ${at + FIRST_ROW_NUMBER}: ${error.message}`)
    }
  }
  return [errors, successes]
}

function fieldsOf(row: SheetRow, categoryId: number, profileId: number) {
  const pProfilesData = { [profileId]: { sellingPrice: row['Selling Price'], discountId: '' } }
  const unit = { refUnitId: NOS_UNIT_ID, factor: 1, purchasePrice: row['Purchase Price'], mrp: row.MRP, pProfilesData }
  return itemFields.parse({
    name: row.Name,
    item_number: row.Barcode,
    uniqueItemCode: '',
    categoryId,
    baseUnitId: NOS_UNIT_ID,
    unitsInfo: { [NOS_UNIT_ID]: unit },
    purchaseTaxes: [],
    salesTaxes: [],
    subCategories: []
  })
}
