import type { UniqueDetails } from '../common/screenKit/uniqueNumbers'
import type { StockEntry } from './itemDocuments'

type StockedUnit = NonNullable<StockEntry['uniqueDetails']>[string]

/** Stocked and sold unit by unit, each with its numbers. */
export const isSerialised = ({ is_serialized, imeiCount }: { is_serialized?: boolean; imeiCount?: number }): boolean =>
  Boolean(is_serialized || imeiCount)

export const isAvailable = ({ itemAvailable, sold }: StockedUnit): boolean => itemAvailable && !sold

/** The units of a batch that can be sold, of items with serial or IMEI numbers. */
export const availableUnits = ({ uniqueDetails = {} }: StockEntry): UniqueDetails[] =>
  Object.values(uniqueDetails)
    .filter(isAvailable)
    .map(({ info }) => info)
