/** Who the shop is. */
import type { Setting, TypedNumber } from './setting'

export interface OwnersInfo {
  company?: string
  /** A line about the shop. */
  companyAbout?: string
  address?: string
  /** Name of the state; a supplier from another one makes a purchase interstate. */
  state?: string
  website?: string
  phone?: string
  fax?: string
  email?: string
  /** Secret: only for sending the shop's mail. Never logged, never shown in clear. */
  emailPassword?: string
  gstin?: string
  bank?: string
  bankBranch?: string
  bankIFSC?: string
  bankAC?: string
  bankExtraInfo?: string
  isDistributor?: boolean
  distributorEmail?: string
  /** Sales of serialised goods come with printed package details. */
  manufacturer?: boolean
}

/** On receipts and invoices. */
export interface ShopLogo {
  /** Address of the image. */
  path?: string
  position?: 'logo_left' | 'logo_right' | ''
  width?: string
  height?: string
}

export interface ShopSections {
  locationName?: Setting<string>
  ownersInfo?: OwnersInfo
  shopLogo?: ShopLogo
  returnPolicy?: { policyMessage?: string }
  /** In minutes. */
  tableReservations?: { MinReservationDuration?: TypedNumber }
  /** Where the store server puts its backups. */
  backUpLocation?: { windows?: string; linux?: string; frequency?: number }
}
