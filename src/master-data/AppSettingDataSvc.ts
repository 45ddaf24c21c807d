/**
 * The shop's master data in memory: a live list of each type, fed by replication. A change
 * request alters nothing here; the list follows when the store server's document arrives.
 */
import { percentText } from '../common/numbers/money'
import type { Services } from '../core/services'
import type { DocumentCollection, PouchDbItem } from '../store-link/databases/documentCollection'
import type { AppSettingServerApis } from './AppSettingServerApis'
import type { MasterDocument, MasterDocuments } from './masterDocuments'

/** An entry of a list: the document and its position `$index`. */
export type Listed<Type extends keyof MasterDocuments> = PouchDbItem<MasterDocuments[Type]>

/** The same array for good; reading it in a template or computed follows its changes. */
type LiveList<Type extends keyof MasterDocuments> = readonly Listed<Type>[]

/** The number of a document, or its text. */
type Id = number | string | undefined

export interface AppSettingDataSvc extends AppSettingServerApis {
  getAllCategory(): LiveList<'category'>
  getAllSubCategory(): LiveList<'subCategory'>
  getAllTaxes(): LiveList<'tax'>
  getAllUnits(): LiveList<'unit'>
  getAllDiscounts(): LiveList<'discount'>
  getAllVariant(): LiveList<'variant'>
  getAllCharges(): LiveList<'charge'>
  getAllSlabs(): LiveList<'slab'>
  getAllProfiles(): LiveList<'profile'>
  getAllPriceProfiles(): LiveList<'pProfile'>

  /** "GST-18%". Labels and names of what the shop doesn't have are empty. */
  getTaxName(id: Id): string
  /** 0 for a tax that the shop doesn't have. */
  getTaxPercent(id: Id): number
  getTaxInfo(id: Id): Listed<'tax'> | undefined
  getSlabName(id: Id): string
  getSlab(id: Id): Listed<'slab'> | undefined
  getChargesName(id: Id): string
  /** Name of a price profile. */
  getProfileName(id: Id): string
  getPProfile(id: Id): Listed<'pProfile'> | undefined
  /** @unused A tax profile. */
  getProfileById(id: Id): Listed<'profile'> | undefined
  /** "Festive 10%" */
  getDiscountName(id: Id): string
  getUnitName(id: Id): string
  getAttributeName(id: Id): string
  getAttributeValueName(id: Id, valueId: Id): string
  /** Of the price profile "Default Profile". */
  getDefaultProfileId(): number | undefined
}

type Collections = { readonly [Type in keyof MasterDocuments]: DocumentCollection<MasterDocuments[Type]> }

export function AppSettingDataSvc(services: Services): AppSettingDataSvc {
  const collections = masterCollections(services)

  const find = <Type extends keyof MasterDocuments>(type: Type, id: Id) =>
    (collections[type] as DocumentCollection<MasterDocuments[Type]>).get(`${type}_${id}`)
  const nameOf = (type: keyof MasterDocuments, id: Id) => find(type, id)?.name ?? ''
  const percentOf = (rate: number) => percentText(rate, services.appState.mergedConfigurationsData)
  const rateLabel = (rate?: MasterDocument & { percent: number }) =>
    rate?.name ? `${rate.name}-${percentOf(rate.percent)}` : ''

  return {
    ...services.AppSettingServerApis,
    getAllCategory: () => collections.category.list,
    getAllSubCategory: () => collections.subCategory.list,
    getAllTaxes: () => collections.tax.list,
    getAllUnits: () => collections.unit.list,
    getAllDiscounts: () => collections.discount.list,
    getAllVariant: () => collections.variant.list,
    getAllCharges: () => collections.charge.list,
    getAllSlabs: () => collections.slab.list,
    getAllProfiles: () => collections.profile.list,
    getAllPriceProfiles: () => collections.pProfile.list,

    getTaxName: id => rateLabel(find('tax', id)),
    getTaxPercent: id => find('tax', id)?.percent ?? 0,
    getTaxInfo: id => find('tax', id),
    getSlabName: id => nameOf('slab', id),
    getSlab: id => find('slab', id),
    getChargesName: id => rateLabel(find('charge', id)),
    getProfileName: id => nameOf('pProfile', id),
    getPProfile: id => find('pProfile', id),
    getProfileById: id => find('profile', id),
    getDiscountName(id) {
      const found = find('discount', id)
      return found ? `${found.name} ${percentOf(found.discount)}` : ''
    },
    getUnitName: id => nameOf('unit', id),
    getAttributeName: id => nameOf('variant', id),
    getAttributeValueName: (id, valueId) => find('variant', id)?.values[String(valueId)]?.name ?? '',
    getDefaultProfileId: () => collections.pProfile.list.find(({ name }) => name === 'Default Profile')?.id
  }
}

/** Their order is that of the first read, categories first: items are counted in them. */
function masterCollections(services: Services): Collections {
  const collect = <Type extends keyof MasterDocuments>(type: Type) =>
    services.pouchChangesEventHelper.initCollection2<MasterDocuments[Type]>(type)
  return {
    category: services.pouchChangesEventHelper.initCollection2('category', {
      postProcessing: nameInCatalogue(services)
    }),
    pProfile: collect('pProfile'),
    tax: collect('tax'),
    unit: collect('unit'),
    discount: collect('discount'),
    variant: collect('variant'),
    charge: collect('charge'),
    slab: collect('slab'),
    profile: collect('profile'),
    subCategory: collect('subCategory')
  }
}

/** The item catalogue counts the items of each category and knows its name from here. */
function nameInCatalogue(services: Services) {
  return (documentId: string, category: Listed<'category'>, isRemoved: boolean): void => {
    const id = Number.parseInt(services.utilsSvc.getId(documentId) || '', 10)
    if (!id) services.loggerSvc.error('id should be a non-zero number')
    void services.itemDataSvcV2.updateCategoryName(id, category.name ?? '', category, isRemoved)
  }
}
