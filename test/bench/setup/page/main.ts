/** The client's services in a page without screens. The measurements call into it. */
import * as measures from './measures'

type Measures = typeof measures
declare global {
  var measures: Measures
}

globalThis.measures = measures
