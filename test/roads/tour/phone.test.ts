import { PHONE } from '../../harness/road'
import { tourAt } from './tour'

tourAt(PHONE)
