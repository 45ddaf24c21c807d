/** A completed sale as it is shown and printed. */
import { fields, list, record } from './promises'

export const receipt = record({
  cart: list(
    record(
      fields(
        `line item_id name skuName serialnumber imeiCount imeiNumbers batchId expiry quantity unit item_number hsn mrp
        warranty warrantyTerms price sellingPriceExcludingTax discount discounted_price discounted_total itemTaxList
        totalWithTax`
      )
    )
  ),
  ...fields(
    `sale_id num transaction_time tableNo order_no employee customer customer_compnay_name phone_number customer_email
    customerGSTIN customer_address totalQuantity totalNoSpotDiscount discount globalDiscountInfo totalTax
    discounted_subtotal total cheQueNo payments cur_giftcard_value amount_change credit_balance taxes
    taxesWithPercents taxDetailed taxNames hsnTaxes comments print_after_sale`
  )
})
