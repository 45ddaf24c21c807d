/*
 * Offers the support screen's controller under its own name.
 */
import { supportCntlr } from './supportCntlr'

export const controllers = { supportCntlr }
