import { any, fields, flag, list, nothing, number, record, text, type PromisedCalls } from '../promises'

const line = record({
  line: number,
  item_id: any,
  name: text,
  ...fields(
    `quantity unit unitId price discount discountBy discounted_price discounted_total totalWithTax taxes stockKey skuName
    imeiCount is_serialized serialnumber imeiNumbers amt4loyalty`
  )
})

/** Every change of the sale in progress is answered with all of it. */
export const sale = record({
  cart: list(line),
  payments: list(record(fields('payment_type payment_amount'))),
  ...fields(
    `payment_options total subtotal noTaxNoDiscountNoCharges totalNoSpotDiscount discount totalTax globalDiscountInfo
    amount_due payments_total payments_cover_total bLocalTax customer customer_id customer_credit_limit
    customer_isCreditAllowed customer_address pincode city phone_number cust_state_name warning mode employee_id
    deliveryCharge sale_time comment cheQueNo vehicle_phNo vehicleNo wcInfo shippingDetails state_name bSalesQuotation
    print_after_sale sales_invoice_number_enabled`
  )
})

export const sales: PromisedCalls = {
  'GET sales/getSalesRestApi': [nothing, sale],
  'POST sales/setLocalTax': [{ bLocalTax: flag }, sale]
}
