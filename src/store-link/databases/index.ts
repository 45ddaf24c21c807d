/*
 * Gathers what this folder offers in one object, whose keys are the names under which other code
 * finds them in Services.
 */
import { pouchChangesEventHelper } from './pouchChangesEventHelper'
import { pouchPreChangesHelper } from './pouchPreChangesHelper'
import { pouchQuerySvc } from './pouchQuerySvc'
import { tendrikPouchSvc } from './tendrikPouchSvc/tendrikPouchSvc'
import { tendrikPouchSvcHelper } from './tendrikPouchSvcHelper'

export const services = {
  pouchChangesEventHelper,
  pouchPreChangesHelper,
  pouchQuerySvc,
  tendrikPouchSvc,
  tendrikPouchSvcHelper
}
