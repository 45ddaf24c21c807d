/** Checks of the Indian tax number (GSTIN), which holds the state's code and the owner's PAN. */
import type { Services } from '../core/services'

export interface GstinOwner {
  state: string
  pan: string
}

export interface GstUtils {
  /** Who the number belongs to, or the text that tells what is wrong with it. */
  validateGSTIN(gstin: string): GstinOwner | string
  /** States for pickers; fills itself when the shop's data has arrived. */
  getStateList(): readonly { state_name: string }[]
  /** @unused HSN document id → HSN code. Empty: devices don't copy the database of HSN codes. */
  getHSN(): Promise<Record<string, string>>
}

const WRONG_STATE = 'Invalid GSTIN : GSTIN should start with state code. for eg, state code of Karnataka is 29'

export function gstUtils(services: Services): GstUtils {
  return {
    validateGSTIN(gstin) {
      if (gstin.length !== 15) return 'GSTIN should be exactly 15 letters'
      const stateCode = parseInt(gstin.slice(0, 2), 10)
      if (Number.isNaN(stateCode)) return 'State Code Should be a Number'
      const state = services.tendrikPouchSvc.getStateListObj()[stateCode]
      if (state) return { state: state.state_name, pan: gstin.slice(2, 12) }
      services.loggerSvc.error(WRONG_STATE)
      return WRONG_STATE
    },
    getStateList: () => services.tendrikPouchSvc.getStateList(),
    getHSN: async () => ({})
  }
}
