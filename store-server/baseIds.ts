/** Documents that every shop has from the start; the client looks for both by name. */
export const NOS_UNIT_ID = 1
export const DEFAULT_PRICE_PROFILE_ID = 1
