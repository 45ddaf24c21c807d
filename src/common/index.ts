import type { Controller } from '../app/controllers'
import { loadingOverlay } from './overlays/loadingOverlay'
import { modalViews } from './overlays/modalViews'
import { popups } from './overlays/popups'
import { GOBACK } from './navigation/GOBACK'
import { navHandler } from './navigation/navHandler'

export const services = { GOBACK, loadingOverlay, modalViews, navHandler, popups }

export const controllers: Record<string, Controller> = {}
