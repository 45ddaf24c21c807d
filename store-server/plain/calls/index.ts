/** All that a client may ask of any store server. */
import type { PromisedCalls } from '../promises'
import { expenses } from './expenses'
import { link } from './link'
import { reports } from './reports'
import { sales } from './sales'
import { settlements } from './settlements'

export const promisedCalls: PromisedCalls = { ...link, ...sales, ...settlements, ...reports, ...expenses }
