/** What client and store server agree on about bills of materials, production plans and stock entries. */
import type { StoredDocument } from '../store-link/databases/storedDocument'
import type { ItemBatch, ItemInfo } from './itemDocuments'

export interface BomIngredient {
  /** "item_12". */
  ingredientsId: string
  orderQuantity: number
  unitId: number
}

/** The bill of materials of a prepared item: the ingredients make `factor` of its unit `unitId`. */
export interface BomData {
  bom_id: number
  _id: string
  prepared_item_id: string
  unitId: number
  factor: number
  ingredient_info: BomIngredient[]
  recipe: string | null
  /** An ISO text of which only the time of day counts. */
  avgTime: string | null
  selectedDifficultyLevel: number | null
  nutrition: never[]
  created_date: string
  created_by: null
  updated_date: null
  updated_by: null
  status: 'active'
  dirty: boolean
}

/** So much of one batch, in the item's base unit. */
export interface BatchPick {
  unitId: number
  quantity: number
}

export type PlanPick = BatchPick &
  Pick<ItemInfo, 'bPPTaxInclusive' | 'purchaseTaxes'> &
  Pick<ItemBatch, 'stockKey' | 'batchId' | 'unitsInfo'>

export interface PlanEntry {
  /** "item_12". */
  item_id: string
  quantity: number
  baseUnitId: number
  unitId: number
}

export interface PlanIngredient extends PlanEntry {
  batchList: PlanPick[]
}

export type PlanStatus = 'create' | 'approved'

/** "pp_3". */
export interface PlanDocument extends StoredDocument {
  name: string | null
  bomList: PlanEntry[]
  ingredientList: PlanIngredient[]
  ppTimeStamp: number
  createdTs: number
  createdBy: string
  lastUpdatedTS: number
  lastUpdatedBy: string
  status: PlanStatus
  total: number
}

type OrNull<Record> = { [Name in keyof Record]: Record[Name] | null }

/** A plan as it is built and sent. A new one spells the fields of the last update otherwise. */
export interface SentPlan
  extends
    OrNull<
      Pick<PlanDocument, '_id' | 'name' | 'ingredientList' | 'ppTimeStamp' | 'createdTs' | 'createdBy' | 'status'>
    >,
    Pick<PlanDocument, 'bomList' | 'total'>,
    Partial<Pick<PlanDocument, 'lastUpdatedTS' | 'lastUpdatedBy'>> {
  lastUpdatedTs?: null
  updatedBy?: null
}

export interface StockEntryRequest {
  _id: null
  items: (BatchPick & { item_id: number; stockKey: string })[]
  timeStamp: null
  employee_id?: string
  /** The quantities leave the stock. */
  bDecrement: boolean
}
