/** What screens and other kits need to know of the screen kit. */
export type { CommonUtils, CommonValidationKit } from './commonControllerValidationSvc'
export type { DateRange } from './dateKit'
export type { KnownPerson } from './personKit'
export type { UniqueDetails } from './uniqueNumbers'
export type { UnitId } from './unitFactors'
