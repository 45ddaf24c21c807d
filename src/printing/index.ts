import { printHelperSvc } from './printHelperSvc'

export const services = { printHelperSvc }
