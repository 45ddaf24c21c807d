import type { ShopOnPaper } from '../paper/shopOnPaper'
import type { PrintedPurchase, PrintedPurchaseLine } from '../printRecords'
import { letterhead, line, mainLine, negated, present, quantityWithUnit, withVariant, type Sheet } from './sheet'

export function purchaseSheet(purchase: PrintedPurchase, shop: ShopOnPaper): Sheet {
  const { money, price, settings, unitFigure } = shop
  const { cart = [], invoiceNumber, payments = [], supplier, supplierGSTIN, taxes = {} } = purchase
  const gstin = settings.ownersInfo?.gstin
  const { total = 0, totalNoGlobalDiscount = total } = purchase
  const discount = totalNoGlobalDiscount - total
  const row = (item: PrintedPurchaseLine) => ({
    cells: [
      withVariant(item),
      price(unitPrice(item), unitFigure),
      quantityWithUnit(item, shop),
      price(item.totalNoGlobalDiscount)
    ]
  })
  return {
    ...letterhead(shop),
    title: `${purchase.mode === 'return' ? 'Returns' : 'Purchase'} Receipt`,
    subtitles: present(purchase.transaction_time, gstin && `GSTIN: ${gstin}`),
    facts: present(
      supplier && line('Supplier:', supplier),
      supplierGSTIN && line('GSTIN:', supplierGSTIN),
      line('Transaction Id:', purchase.receiving_id),
      invoiceNumber && line('InvoiceNumber:', invoiceNumber),
      line('Employee:', purchase.employee)
    ),
    tables: [
      {
        headings: ['Item', 'Price', 'Quantity', 'Total'],
        rows: cart.filter(({ quantity }) => Number(quantity) !== 0).map(row)
      }
    ],
    totals: [
      line('Sub total:', price(totalNoGlobalDiscount)),
      ...present(Math.abs(discount) >= 0.005 && line('On-Bill Discount:', price(-discount))),
      // The lines' totals have their tax in them already.
      ...Object.entries(taxes).map(([name, amount]) => line(`${name} (included)`, price(amount))),
      mainLine('Total:', price(total)),
      ...payments.map(({ payment_type, payment_amount }) => line(payment_type, money(negated(payment_amount)))),
      line('Change Due', price(Math.abs(purchase.amountDue ?? 0)))
    ]
  }
}

const unitPrice = ({ unitId = '', unitsInfo }: PrintedPurchaseLine) => Number(unitsInfo?.[unitId]?.purchasePrice)
