import type { Controller } from '../app/controllers'
import { hotKeyCommonFunc } from './focus/hotKeyCommonFunc'
import { exceptionHandler } from './logging/exceptionHandler'
import { loggerSvc } from './logging/loggerSvc'
import { mappLoggerSvc } from './logging/mappLoggerSvc'
import { gstUtils } from './gstUtils'
import { loadingOverlay } from './overlays/loadingOverlay'
import { modalViews } from './overlays/modalViews'
import { popups } from './overlays/popups'
import { GOBACK } from './navigation/GOBACK'
import { navHandler } from './navigation/navHandler'
import { commonControllerValidationSvc } from './screenKit/commonControllerValidationSvc'

export const services = {
  commonControllerValidationSvc,
  exceptionHandler,
  GOBACK,
  gstUtils,
  hotKeyCommonFunc,
  loadingOverlay,
  loggerSvc,
  mappLoggerSvc,
  modalViews,
  navHandler,
  popups
}

export const controllers: Record<string, Controller> = {}
