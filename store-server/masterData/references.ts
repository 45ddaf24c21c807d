import { DEFAULT_PRICE_PROFILE_ID, NOS_UNIT_ID } from '../baseIds'
import type { ItemDocument, MasterDocument, PriceProfileDocument, ProfileDocument } from '../documents'
import { catalogueIndex } from '../items/catalogueIndex'
import type { Family, IdsIn } from '../items/namedByItem'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'
import type { SettingsDocument } from '../settings/defaultSettings'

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
  { maindb, settings, shop }: CallContext,
  type: Family,
  { id, name }: MasterDocument
): Promise<void> {
  const isAmong = (ids: unknown[] = []) => ids.some(used => String(used) === String(id))

  function refuseUsers(kind: string, amount: number, first?: { name: string }): void {
    if (!first) return
    const others = amount > 1 ? ` and ${amount - 1} more` : ''
    refuse(`"${name}" is used by the ${kind} "${first.name}"${others}.`)
  }

  if (STARTING_IDS[type] === id) refuse(`"${name}" cannot be deleted: new items start with it.`)
  if (isAmong(IN_SETTINGS[type]?.(settings))) refuse(`"${name}" cannot be deleted: the settings name it.`)
  const taxProfiles = (await maindb.list<ProfileDocument>('profile')).filter(one =>
    isAmong(IN_TAX_PROFILE[type]?.(one))
  )
  refuseUsers('tax profile', taxProfiles.length, taxProfiles[0])
  const priceProfiles = (await maindb.list<PriceProfileDocument>('pProfile')).filter(one =>
    isAmong(IN_PRICE_PROFILE[type]?.(one))
  )
  refuseUsers('price profile', priceProfiles.length, priceProfiles[0])
  const items = (await catalogueIndex(shop)).itemsNaming(type, id)
  refuseUsers('item', items.length, items.length ? (await maindb.get<ItemDocument>(items[0]))?.info : undefined)
}
