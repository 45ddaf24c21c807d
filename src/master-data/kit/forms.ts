/** What the forms of the families fill, and how each looks when it is empty. */
import type { NewDocument } from '../AppSettingServerApis'
import type {
  CategoryDocument,
  ChargeDocument,
  DiscountDocument,
  MasterDocument,
  PriceProfileDocument,
  SlabDocument,
  SlabRate,
  TaxDocument,
  UnitDocument
} from '../masterDocuments'

type Form<Doc extends MasterDocument> = Partial<NewDocument<Doc>>

export interface FamilyForms {
  CategoryStruct: Form<CategoryDocument>
  /** Sub-categories of the category that is being added. Those that are not stored yet have an id below 0. */
  listOfSubCatInCat: Pick<MasterDocument, 'id' | 'name'>[]
  DiscountStruct: Form<DiscountDocument>
  TaxStruct: Form<TaxDocument>
  UnitStruct: Form<UnitDocument>
  addChargesStruct: Form<ChargeDocument>
  /** The fields of the slab form; its `rates` are the one row being typed. */
  tempSlabsStruct: { name?: string; taxName?: string; rates: Partial<SlabRate> }
  /** The slab as listed so far. */
  tempSlabData: NewDocument<SlabDocument>
  addProfilesStruct: { name?: string; description?: string; slab?: { id: number } | number }
  profileNormalTaxes: TaxDocument[]
  profilePreparedTaxes: TaxDocument[]
  profileLiquorTaxes: TaxDocument[]
  profileCharges: ChargeDocument[]
  priceProfileStruct: Form<PriceProfileDocument>
  addAttributeStruct: { name?: string }
  attributeValues: string[]
}

export type FormField = keyof FamilyForms

const emptyForms: { [Field in FormField]: () => FamilyForms[Field] } = {
  CategoryStruct: () => ({}),
  listOfSubCatInCat: () => [],
  DiscountStruct: () => ({}),
  TaxStruct: () => ({}),
  UnitStruct: () => ({}),
  addChargesStruct: () => ({}),
  tempSlabsStruct: () => ({ rates: {} }),
  tempSlabData: () => ({ name: '', taxName: '', rates: [] }),
  addProfilesStruct: () => ({}),
  profileNormalTaxes: () => [],
  profilePreparedTaxes: () => [],
  profileLiquorTaxes: () => [],
  profileCharges: () => [],
  priceProfileStruct: () => ({}),
  addAttributeStruct: () => ({}),
  attributeValues: () => []
}

export const ALL_FORMS = Object.keys(emptyForms) as FormField[]

export function emptyForm(screen: Partial<FamilyForms>, fields: readonly FormField[]): void {
  Object.assign(screen, Object.fromEntries(fields.map(field => [field, emptyForms[field]()])))
}

/** What is in the fields now. Emptying them makes new records, so this one stays as it is. */
export function typedIn(screen: FamilyForms, fields: readonly FormField[]): Partial<FamilyForms> {
  return Object.fromEntries(fields.map(field => [field, screen[field]]))
}
