/** Adding, changing and deleting, for the entries that are sent as their form holds them. */
import type {
  ChargeDocument,
  DiscountDocument,
  PriceProfileDocument,
  SlabDocument,
  TaxDocument,
  UnitDocument
} from '../masterDocuments'
import type { FamilyRequests } from './familyRequests'
import type { FamilyForms } from './forms'

export function entryRequests({ server, add, update, remove }: FamilyRequests) {
  return {
    AddUnitData: (unit: FamilyForms['UnitStruct']) => add('units', unit, server.createUnit),
    updateUnit: (unit: UnitDocument) => update('units', unit, server.updateUnit),
    DeleteUnit: (unit: UnitDocument) => remove('units', unit, server.deleteUnit),

    AddDiscountData: (discount: FamilyForms['DiscountStruct']) => add('discounts', discount, server.createDiscount),
    updateDiscount: (discount: DiscountDocument) => update('discounts', discount, server.updateDiscount),
    DeleteDiscount: (discount: DiscountDocument) => remove('discounts', discount, server.deleteDiscount),

    updateTax: (tax: TaxDocument) => update('taxes', tax, server.updateTax),
    DeleteTax: (tax: TaxDocument) => remove('taxes', tax, server.deleteTax),

    AddChargesData: (charge: FamilyForms['addChargesStruct']) => add('charges', charge, server.createCharges),
    updateChargesData: (charge: ChargeDocument) => update('charges', charge, server.updateCharges),
    DeletChargeData: (charge: ChargeDocument) => remove('charges', charge, server.deleteCharges),

    AddSlabsData: (slab: FamilyForms['tempSlabData']) => add('slabs', slab, server.createSlabs),
    updateSlabsData: (slab: SlabDocument) => update('slabs', slab, server.updateSlabs),
    DeletSlabData: (slab: SlabDocument) => remove('slabs', slab, server.deleteSlabs),

    addPriceProfile: (profile: FamilyForms['priceProfileStruct']) =>
      add('priceProfiles', profile, server.createPriceProfile),
    updatePriceProfile: (profile: PriceProfileDocument) => update('priceProfiles', profile, server.updatePriceProfile)
  }
}

export type EntryRequests = ReturnType<typeof entryRequests>
