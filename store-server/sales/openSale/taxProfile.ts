/** The shop's default tax profile: taxes for items that have none of their own, and the charges of every bill. */
import type { ItemInfo, ProfileDocument } from '../../documents'
import type { SettingsDocument } from '../../settings/defaultSettings'
import type { Documents } from './saleLine'

/** Ids of master data. */
export interface SalesRates {
  taxes: number[]
  slab?: number | string
  charges: number[]
}

export async function salesRates(
  documents: Documents,
  settings: SettingsDocument,
  info: ItemInfo
): Promise<SalesRates> {
  const own = { taxes: info.salesTaxes ?? [], slab: info.salesSlab, charges: [] }
  const profile = settings.taxProfile.id && (await documents.get<ProfileDocument>(`profile_${settings.taxProfile.id}`))
  if (!profile || profile.deleted) return own
  const { charges, slab } = profile
  return own.taxes.length || own.slab ? { ...own, charges } : { taxes: taxesOfType(profile, info), slab, charges }
}

function taxesOfType(profile: ProfileDocument, { ItemType }: ItemInfo): number[] {
  if (ItemType === 'Prepared') return profile.preparedTaxes
  return ItemType === 'Liquor' ? profile.liquorTaxes : profile.normalTaxes
}
