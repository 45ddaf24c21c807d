import type { Controller } from '../app/controllers'
import { exceptionHandler } from './logging/exceptionHandler'
import { loggerSvc } from './logging/loggerSvc'
import { mappLoggerSvc } from './logging/mappLoggerSvc'
import { loadingOverlay } from './overlays/loadingOverlay'
import { modalViews } from './overlays/modalViews'
import { popups } from './overlays/popups'
import { GOBACK } from './navigation/GOBACK'
import { navHandler } from './navigation/navHandler'

export const services = { exceptionHandler, GOBACK, loadingOverlay, loggerSvc, mappLoggerSvc, modalViews, navHandler, popups }

export const controllers: Record<string, Controller> = {}
