/** The open quotations, and what one takes along to the sales screens. */
import type { Services } from '../../core/services'
import { openDocuments, type OpenDocuments, type OrderDocument } from './openDocuments'

export interface Quotation extends OrderDocument {
  /** When the customer is to be asked again, in ms. */
  sales_info?: { nxtCDate?: number; nxtCDateStr?: number }
}

export interface SalesQuotationDataSvc extends OpenDocuments<Quotation> {
  /** @unused The sales screens make a quotation. */
  setIsSQ(isQuotation: boolean): void
  getIsSQ(): boolean
  /** @unused */
  setSQEdit(isEdited: boolean): void
  getSQEdit(): boolean
  /** The quotation that the next sale is made from. */
  setSQData(quotation?: Quotation): void
  getSQData(): Quotation | undefined
}

export function salesQuotationDataSvc(services: Services): SalesQuotationDataSvc {
  const quotations = openDocuments<Quotation>(services, 'sq', ['completed', 'C2SO', 'C2Sales'], ({ sales_info }) => {
    if (sales_info?.nxtCDate) sales_info.nxtCDateStr = sales_info.nxtCDate
  })
  let bSQutation = false
  let isEdit = false
  let soData: Quotation | undefined

  return {
    ...quotations,
    getAllDocs: () => structuredClone(quotations.getAllDocs()),
    setIsSQ: isQuotation => void (bSQutation = isQuotation),
    getIsSQ: () => bSQutation,
    setSQEdit: isEdited => void (isEdit = isEdited),
    getSQEdit: () => isEdit,
    setSQData: quotation => void (soData = quotation),
    getSQData: () => soData
  }
}
