/** The shop's suppliers: to look up, to enter, and to pick one for a purchase, an order or a payment. */
import type { Services } from '../core/services'
import type { Popover } from '../common/overlays/modalViews'
import type { ListedPerson } from '../people/personDirectory'
import { readSupplier } from './form/supplierForm'
import { installSupplierList, type SupplierListKit } from './list/supplierList'
import type { SupplierKit } from './supplierControllerCommonSvc'
import type { SupplierDocument } from './supplierRecords'

declare module '../common/navigation/pickers' {
  interface Pickable {
    'app.suppliers': SupplierDocument
  }
}

export interface SuppliersScreen extends SupplierKit, SupplierListKit {
  popover: Popover
  /** On the button that picks; none while the user only looks. */
  pickText?: string
  /** For a tap or Enter. Picks the supplier when another screen waits for one, or else opens the record. */
  addSupplierCheck(supplier: ListedPerson): Promise<void>
}

export function SuppliersCntrlr(screen: SuppliersScreen, services: Services): void {
  const { GOBACK, modalViews, pickers, supplierControllerCommonSvc } = services
  const pick = pickers.current('app.suppliers')
  supplierControllerCommonSvc.supplierCommonFunctions(screen)
  installSupplierList(screen, services)

  GOBACK.backButtonHandle()
  screen.popover = modalViews.createPopover('Suppliers/suppliersPopOver', screen)
  screen.pickText = pick?.text
  screen.addSupplierCheck = supplier =>
    pick
      ? screen.runAlone(async () => pick.choose(await readSupplier(services, supplier)))
      : screen.showSuppliersDetails(supplier)
  // The new supplier is the one wanted: the list shows it as soon as it has come back from the shop.
  screen.afterSupplierCreation = ({ company_name }) => screen.showAllSupplier(company_name)
}
