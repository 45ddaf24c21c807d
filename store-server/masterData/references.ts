import { DEFAULT_PRICE_PROFILE_ID, NOS_UNIT_ID } from '../baseIds'
import type {
  ItemDocument,
  ItemInfo,
  MasterDocument,
  MasterDocuments,
  PriceProfileDocument,
  ProfileDocument
} from '../documents'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'
import type { SettingsDocument } from '../settings/defaultSettings'

type Family = keyof MasterDocuments

/** For each family, the ids that a document names and can't do without. */
type IdsIn<Named> = Partial<Record<Family, (named: Named) => unknown[]>>

const IN_ITEM: IdsIn<ItemInfo> = {
  category: info => [info.categoryId],
  subCategory: info => (info.subCategories ?? []).map(({ id }) => id),
  tax: info => [...(info.purchaseTaxes ?? []), ...(info.salesTaxes ?? [])],
  slab: info => [info.purchaseSlab, info.salesSlab],
  unit: info => [info.baseUnitId, ...Object.keys(info.unitsInfo ?? {})],
  pProfile: info => Object.values(info.unitsInfo ?? {}).flatMap(unit => Object.keys(unit.pProfilesData ?? {})),
  variant: info => info.attributes ?? []
}

const IN_TAX_PROFILE: IdsIn<ProfileDocument> = {
  tax: ({ normalTaxes, preparedTaxes, liquorTaxes }) => [...normalTaxes, ...preparedTaxes, ...liquorTaxes],
  charge: ({ charges }) => charges,
  slab: ({ slab }) => [slab]
}

const IN_PRICE_PROFILE: IdsIn<PriceProfileDocument> = {
  pProfile: ({ id, refId }) => (refId === id ? [] : [refId])
}

/** Terminals may have a price profile of their own. */
const IN_SETTINGS: IdsIn<SettingsDocument> = {
  profile: ({ taxProfile }) => [taxProfile.id],
  pProfile: ({ salesConfig, terminals }) => [
    salesConfig.pProfileId,
    ...Object.values(terminals).map(own => (own.salesConfig as { pProfileId?: unknown } | undefined)?.pProfileId)
  ]
}

/** New items start with these. */
const STARTING_IDS: Partial<Record<Family, number>> = {
  unit: NOS_UNIT_ID,
  pProfile: DEFAULT_PRICE_PROFILE_ID
}

/** Refuses to delete what goods need for their price, tax or category. */
export async function refuseWhenUsed(
  { maindb, settings }: CallContext,
  type: Family,
  { id, name }: MasterDocument
): Promise<void> {
  const isAmong = (ids: unknown[]) => ids.some(used => String(used) === String(id))

  async function refuseUsers<Named extends { name: string }>(
    kind: string,
    idsIn: IdsIn<Named>[Family],
    list: () => Promise<Named[]>
  ): Promise<void> {
    const users = idsIn ? (await list()).filter(named => isAmong(idsIn(named))) : []
    if (!users.length) return
    const others = users.length > 1 ? ` and ${users.length - 1} more` : ''
    refuse(`"${name}" is used by the ${kind} "${users[0].name}"${others}.`)
  }

  if (STARTING_IDS[type] === id) refuse(`"${name}" cannot be deleted: new items start with it.`)
  if (isAmong(IN_SETTINGS[type]?.(settings) ?? [])) refuse(`"${name}" cannot be deleted: the settings name it.`)
  await refuseUsers('tax profile', IN_TAX_PROFILE[type], () => maindb.list<ProfileDocument>('profile'))
  await refuseUsers('price profile', IN_PRICE_PROFILE[type], () => maindb.list<PriceProfileDocument>('pProfile'))
  const items = async () => (await maindb.list<ItemDocument>('item')).map(({ info }) => info)
  await refuseUsers('item', IN_ITEM[type], items)
}
