/*
 * Gathers the controllers and services of production into two records and adds the types of the
 * services to the shared Services interface, so that a controller given `services` can reach them
 * without importing them.
 */
import type { ServicesOf } from '../core/services'
import { bomCntrlr } from './bills/bomCntrlr'
import { createBomCntrlr } from './bills/createBomCntrlr'
import { createProdPlanCntrlr } from './plans/createProdPlanCntrlr'
import { productionPlanningCntrlr } from './plans/productionPlanningCntrlr'
import { productionPlanningDetailsCntrlr } from './plans/productionPlanningDetailsCntrlr'
import { recipeDataSvc } from './recipeDataSvc'
import { stockUtils } from './stockUtils'
import { updateStockCntrlr } from './updateStockCntrlr'

export const services = { recipeDataSvc, stockUtils }

export const controllers = {
  bomCntrlr,
  createBomCntrlr,
  createProdPlanCntrlr,
  productionPlanningCntrlr,
  productionPlanningDetailsCntrlr,
  updateStockCntrlr
}

/**
 * Derived from the record above: a service added there gets its type here by itself.
 */
declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
