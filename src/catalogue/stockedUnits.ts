import type { UniqueDetails } from '../common/screenKit/uniqueNumbers'
import type { StockEntry } from './itemDocuments'

type StockedUnit = NonNullable<StockEntry['uniqueDetails']>[string]

export const isAvailable = ({ itemAvailable, sold }: StockedUnit): boolean => itemAvailable && !sold

/** The units of a batch that can be sold, of items with serial or IMEI numbers. */
export const availableUnits = ({ uniqueDetails = {} }: StockEntry): UniqueDetails[] =>
  Object.values(uniqueDetails)
    .filter(isAvailable)
    .map(({ info }) => info)
