/** Stands on the device while it is not known whether the kitchen has a KOT: a reload or a new login forgets the order. */
import type { Services } from '../core/services'
import { completionMark } from '../cart/completionMark'
import type { PopupKit } from '../common/screenKit/popupKit'
import type { TableNo } from './tableDocument'

export const kotMark = (services: Services) => completionMark<{ table_no?: TableNo; time: number }>(services, 'kot')

export async function tellOfLastKot(screen: PopupKit, services: Services): Promise<void> {
  const mark = kotMark(services)
  const kot = await mark.get()
  if (!kot) return
  await mark.remove()
  const what = `The KOT for table ${kot.table_no} at ${services.displayFilters.dateTime(kot.time)}`
  screen.showAlertPopup('Last KOT', `${what} may be stored: look at the table before you enter it again.`)
}
