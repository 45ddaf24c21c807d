/**
 * A bill is stored as texts, whose fields stand between ";". A field that has one itself moves all those behind it to a
 * wrong place, and not every store server looks for that:
 *
 *   completeSaleApi: call<CheckoutRecord, StoredSale>('POST', 'sales/completeSaleRestApi', asBill)
 */
export const asBill = {
  sends: (record: object) =>
    JSON.parse(JSON.stringify(record), (_name, value: unknown) =>
      typeof value === 'string' ? billText(value) : value
    ) as object
}

export const billText = (typed: string) => typed.replaceAll(';', ',')
