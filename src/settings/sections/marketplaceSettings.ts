/** The link to the marketplace outside the shop. All of it is set up for each shop. */
export interface MarketplaceSettings {
  /** Address of its calls and of its event stream. */
  apiUrl3?: string
  /** Call → path. */
  endPoints?: Record<string, string>
  /** The most notices that the list keeps. */
  sseMaxCount?: number
  bFetchNickNameFromServer?: boolean
  bEnableQuorvInvoices?: boolean
  /** Folders of invoice files, each ending with a slash. */
  sQuorvInvoiceSyncPath?: Record<string, string>
  /** In milliseconds. */
  saleMappingTimeOut?: number
  /** End of the last maintenance, in milliseconds. */
  lastUpdatedTime?: number
  /** Sales to customers whom the marketplace knows are pushed to them. */
  bServerPush?: boolean
}
