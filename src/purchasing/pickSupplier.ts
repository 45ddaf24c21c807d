/** To the list of suppliers and back, with the one picked on the store server's purchase cart. */
import type { PopupText } from '../common/overlays/popups'
import type { PopupKit } from '../common/screenKit/popupKit'
import type { Services } from '../core/services'
import { supplierName } from '../people/fullName'
import type { SupplierDocument } from '../suppliers/supplierRecords'
import { PURCHASE_ON_CREDIT, type ReceiveData } from './serverPurchase'

export const hasCredit = ({ payments }: ReceiveData): boolean =>
  payments.some(({ payment_type }) => payment_type === PURCHASE_ON_CREDIT)

export const creditBindsSupplier = (deed: 'to change' | 'remove'): PopupText => [
  `Supplier is not allowed ${deed} after making payment through `,
  { bold: 'purchase on credit' },
  '.\nCancel payment and try again.'
]

export function pickSupplier(screen: PopupKit, services: Services): void {
  const { receiveData } = services.receivingDataSvc.getReceivingsCartDataStruct()
  if (hasCredit(receiveData)) return screen.showAlertPopup('Message', creditBindsSupplier('to change'))
  services.pickers.open('app.suppliers', {
    text: 'Add Supplier',
    take: supplier => addSupplier2Rec(supplier, services)
  })
}

async function addSupplier2Rec(supplier: SupplierDocument, services: Services): Promise<void> {
  const { appState, receivingDataSvc, supplierServerApis } = services
  const { allow_credit, person_id } = supplier
  if (appState.g_paymentType === PURCHASE_ON_CREDIT && !allow_credit)
    throw `Purchase on Credit is not allowed for ${supplierName(supplier)}. Please update the credit details and try again. `
  await receivingDataSvc.inTurn(() => supplierServerApis.addSupplier2RecApi({ supplier_id: person_id }))
}
