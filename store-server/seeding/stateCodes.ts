import type { StoredDocument } from '../documents'

/** The first two digits of a GSTIN, without leading zero. */
const STATES: Record<string, string> = {
  1: 'Jammu and Kashmir',
  2: 'Himachal Pradesh',
  3: 'Punjab',
  4: 'Chandigarh',
  5: 'Uttarakhand',
  6: 'Haryana',
  7: 'Delhi',
  8: 'Rajasthan',
  9: 'Uttar Pradesh',
  10: 'Bihar',
  11: 'Sikkim',
  12: 'Arunachal Pradesh',
  13: 'Nagaland',
  14: 'Manipur',
  15: 'Mizoram',
  16: 'Tripura',
  17: 'Meghalaya',
  18: 'Assam',
  19: 'West Bengal',
  20: 'Jharkhand',
  21: 'Odisha',
  22: 'Chhattisgarh',
  23: 'Madhya Pradesh',
  24: 'Gujarat',
  26: 'Dadra and Nagar Haveli and Daman and Diu',
  27: 'Maharashtra',
  29: 'Karnataka',
  30: 'Goa',
  31: 'Lakshadweep',
  32: 'Kerala',
  33: 'Tamil Nadu',
  34: 'Puducherry',
  35: 'Andaman and Nicobar Islands',
  36: 'Telangana',
  37: 'Andhra Pradesh',
  38: 'Ladakh'
}

export const stateCodes: StoredDocument = {
  _id: 'stateCodes',
  ...Object.fromEntries(Object.entries(STATES).map(([code, state_name]) => [code, { state_name }]))
}
