/*
 * Gathers the shared services in one record and derives their part of the central `Services`
 * interface from it. Code that takes `Services` can then reach them by name, with types that
 * follow the record.
 */
import type { ServicesOf } from '../core/services'
import { COMMONFUNC } from './COMMONFUNC/COMMONFUNC'
import { hotKeyCommonFunc } from './focus/hotKeyCommonFunc'
import { exceptionHandler } from './logging/exceptionHandler'
import { loggerSvc } from './logging/loggerSvc'
import { mappLoggerSvc } from './logging/mappLoggerSvc'
import { GOBACK } from './navigation/GOBACK'
import { navHandler } from './navigation/navHandler'
import { pickers } from './navigation/pickers'
import { screenRouter } from './navigation/screenRouter'
import { displayFilters } from './numbers/displayFilters'
import { loadingOverlay } from './overlays/loadingOverlay'
import { modalViews } from './overlays/modalViews'
import { popups } from './overlays/popups'
import { toast } from './overlays/toast'
import { scanner } from './scanner/scanner'
import { commonControllerValidationSvc } from './screenKit/commonControllerValidationSvc'
import { commonServerApis } from './commonServerApis'
import { dataSetGetSvc } from './dataSetGetSvc'
import { dataUtilsSvc } from './dataUtilsSvc'
import { gstUtils } from './gstUtils'
import { utilsSvc } from './utilsSvc'
import { searchText } from './searchText'
import { today } from './today'

/**
 * Each key is the name by which other code reads the service, such as `services.gstUtils`, so
 * renaming one breaks its readers at compile time.
 */
export const services = {
  searchText,
  commonControllerValidationSvc,
  COMMONFUNC,
  commonServerApis,
  dataSetGetSvc,
  dataUtilsSvc,
  displayFilters,
  exceptionHandler,
  GOBACK,
  gstUtils,
  hotKeyCommonFunc,
  loadingOverlay,
  loggerSvc,
  mappLoggerSvc,
  modalViews,
  navHandler,
  pickers,
  popups,
  scanner,
  screenRouter,
  toast,
  today,
  utilsSvc
}

/**
 * Merges with the interface declared in core instead of replacing it. That works only while this
 * file has an import or export of its own.
 */
declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
