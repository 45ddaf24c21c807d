interface Named {
  first_name?: string
  last_name?: string
  company_name?: string
}

/** Some are known by their company alone. */
export const fullName = ({ first_name, last_name, company_name = '' }: Named = {}) =>
  [first_name, last_name].filter(Boolean).join(' ') || company_name

/** Shops know their suppliers by the firm. */
export const supplierName = (supplier: Named = {}) => supplier.company_name || fullName(supplier)

/** Who owes, or is owed. */
export const debtorName = ({ customer, supplier }: { customer?: Named; supplier?: Named }) =>
  customer ? fullName(customer) : supplierName(supplier)
