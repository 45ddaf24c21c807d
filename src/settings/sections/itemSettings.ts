/** What holds for every item. */

/** A switch that the document lacks is off. */
export interface ItemSettings {
  allowExpiredStockSale?: boolean
  enableLowInventoryNotification?: boolean
  enablePriceProfiles?: boolean
  /** Items have a price and a discount in each price profile, not one of each. */
  enableIndividualPriceProfiles?: boolean
  enableMultipleUnits?: boolean
  /** Prices of related units follow each other: purchase price, selling prices, MRP. */
  bAutoComputePP?: boolean
  bAutoComputeSP?: boolean
  bAutoComputeMRP?: boolean
  showAllSubCatFrSubCatSelection?: boolean
  showSubCategoryWiseItems?: boolean
}

/** The desktop shell's folder is `directory`, `rootFolder`, `resourceFolder`, app type and a folder below it. */
export interface ItemResources {
  directory?: string
  rootFolder?: string
  resourceFolder?: string
  itemImageFolder?: string
  infoFolder?: string
  images?: {
    enable?: boolean
    showDefaultImage?: boolean
    /** In place of a missing picture. */
    defaultImage?: string
    googleDriveIntegration?: DriveFolder
  }
}

/** Item pictures in Google Drive. */
export interface DriveFolder {
  enable?: boolean
  scopes?: string[]
  tokenFile?: string
  credentialFile?: string
  /** Written once, when the folder has been made. */
  itemImageFolderId?: string
}

export interface ItemSections {
  itemSettings?: ItemSettings
  /** Type name → itself. */
  itemType?: Record<string, string>
  /** How many IMEI numbers one unit may carry. */
  imeiCount?: { minValue?: number; maxValue?: number }
  resources?: ItemResources
}
