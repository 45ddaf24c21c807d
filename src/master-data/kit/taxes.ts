/** Reports know the taxes by their names, so the names are checked. */
import type { CommonValidationKit } from '../../common/screenKit'
import type { FamilyRequests } from './familyRequests'
import type { FamilyForms } from './forms'

export interface TaxMembers {
  AddTaxData(tax: FamilyForms['TaxStruct']): void
}

export function installTaxes(screen: TaxMembers & CommonValidationKit, { server, add }: FamilyRequests): void {
  screen.AddTaxData = tax => {
    tax.name = tax.name?.toUpperCase()
    const { error, message } = validateTaxName(tax.name)
    if (error) return screen.showAlertPopup('ERROR', message)
    void add('taxes', tax, server.createTax)
  }
}

/** The store server splits GST into CGST and SGST, or makes it IGST, by itself. */
function validateTaxName(name = ''): { error: boolean; message: string } {
  const error = /^.GST$/s.test(name)
  return { error, message: error ? `${name} tax name is not allowed. Do you mean GST?` : '' }
}
