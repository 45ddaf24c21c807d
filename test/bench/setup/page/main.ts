/** The client's services in a page without screens. The measurements call into it. */
import * as catalogue from './catalogue'
import * as customers from './customers'
import * as replicas from './measures'
import * as production from './production'

const all = { ...replicas, ...catalogue, ...customers, ...production }

declare global {
  var measures: typeof all
}

globalThis.measures = all
