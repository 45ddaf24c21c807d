/** The prepared items; picking one opens its bill of materials. */
import type { Services } from '../../core/services'
import type { ListedItem } from '../../catalogue/itemRecords'
import { installPickingKit, type PickingKit } from '../pickingKit'

declare module '../../common/COMMONFUNC/handOvers' {
  interface BillOfMaterials extends ListedItem {}
}

export function bomCntrlr(screen: PickingKit, services: Services): void {
  installPickingKit(screen, services, {
    isOnlyPrepared: true,
    pickItem(item) {
      // Has to come before the push: the editor reads the selection once, while it is being set
      // up, and returns to this list when there is none.
      services.COMMONFUNC.setSelectedBom({ ...item })
      services.navHandler.push('app.createBom')
    }
  })
}
