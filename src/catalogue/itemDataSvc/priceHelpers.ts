/** What the screens that edit items need beside the lists: the profile whose prices they show, and export rows. */
import type { Services } from '../../core/services'
import type { FullItem } from '../itemRecords'
import { exportDataFormat, type ExportRows, type ExportSupplier } from './exportRows'

interface PricedItem {
  purchasePrice?: number
  conversionFactor?: number
  /** The purchase price of one selling unit. */
  convPurchasePrice?: number
}

export interface PriceHelpersKit {
  defaultPProfileId: number | undefined
  /** Also turns a factor of 0 into 1. */
  comptConvPurchasePrice(item: PricedItem): void
  /** @unused */
  exportDataFormat(items: readonly FullItem[]): Promise<ExportRows>
}

interface PriceHelpersHost extends Partial<PriceHelpersKit> {
  itemUnits?: { factor: number }[]
  suppliersList?: readonly ExportSupplier[]
}

export interface PriceHelpers {
  /** The price profile that the shop sells by. */
  getDefaultPProfileId(): number | undefined
  getCommonScopeFunctions(screen: PriceHelpersHost): void
}

export function priceHelpers(services: Services): PriceHelpers {
  const getDefaultPProfileId = () =>
    services.appState.mergedConfigurationsData?.salesConfig?.pProfileId ||
    services.AppSettingDataSvc.getDefaultProfileId()

  return {
    getDefaultPProfileId,
    getCommonScopeFunctions(screen) {
      const members: PriceHelpersKit = {
        defaultPProfileId: getDefaultPProfileId(),
        comptConvPurchasePrice(item) {
          const row = screen.itemUnits?.[0]
          if (row && !row.factor) item.conversionFactor = row.factor = 1
          item.convPurchasePrice = (item.purchasePrice ?? 0) / (item.conversionFactor || row?.factor || 1)
        },
        exportDataFormat: items => exportDataFormat(services, items, screen.suppliersList ?? [])
      }
      Object.assign(screen, members)
    }
  }
}
