/** What screens and other kits need to know of the screen kit. */
export type { CommonControllerValidationSvc, CommonUtils, CommonValidationKit } from './commonControllerValidationSvc'
export type { DateRange } from './dateKit'
export type { KnownPerson } from './personKit'
export type { ImeiSlots } from './uniqueNumberKit'
export type { HasUniqueDetails, ItemEntryCheck, UniqueDetails } from './uniqueNumbers'
export type { UnitFactors, UnitId } from './unitFactors'
