import { COUNTER } from '../../harness/road'
import { tourAt } from './tour'

tourAt(COUNTER)
