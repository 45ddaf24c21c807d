/** What the window "Reports/saleEdit" needs of the screen that opens it. */
type Id = number | string

export interface EditedHeader {
  invoice_number?: string
  employee_id?: string
  comment?: string
}

export interface EditedSale extends EditedHeader {
  sale_id: Id
  sale_time?: string
  customer_id?: Id
}

export interface EditEmployee {
  emp_id: string
  emp_name: string
}

/** A customer, supplier or employee as lists and drop-downs show one. */
export interface ListedName {
  person_id?: Id
  /** Of an employee: the user name. */
  name?: string
  first_name?: string
  last_name?: string
  company_name?: string
  phone_number?: Id
  email?: string
}

export interface SaleEditHost {
  /** Absent until it is loaded: the window is locked meanwhile. */
  salesInfo?: EditedSale
  employees?: EditEmployee[]
  customersList: readonly ListedName[]
  readonly elementAddCall?: boolean
  closeSalesEdit(): void
  saveEditSales(sale: EditedSale): unknown
  deleteSale(sale: EditedSale): unknown
}
