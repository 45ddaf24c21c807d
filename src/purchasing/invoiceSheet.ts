import { unitPriceText } from '../common/numbers/money'
import type { ShopOnPaper } from '../printing/paper/shopOnPaper'
import { letterhead, line, mainLine, present, withVariant, type Sheet } from '../printing/sheets/sheet'
import type { PurchaseLine, PurchaseReceipt } from './serverPurchase'

export function invoiceSheet(purchase: PurchaseReceipt, shop: ShopOnPaper): Sheet {
  const { money, price, quantity: quantityText, settings } = shop
  const { cart, supplier, supplierGSTIN, total = 0 } = purchase
  const gstin = settings.ownersInfo?.gstin
  const bought = cart.filter(({ quantity }) => quantity !== 0)
  const worth = ({ price = 0, quantity }: PurchaseLine) => price * quantity
  const rest = total - bought.reduce((sum, item) => sum + worth(item), 0)
  const row = (item: PurchaseLine) => ({
    cells: [
      withVariant(item),
      price(item.price, unit => unitPriceText(Number(unit), settings)),
      `${quantityText(item.quantity)} x ${item.receiving_quantity || 1}`,
      money(worth(item))
    ]
  })
  return {
    ...letterhead(shop),
    title: 'Purchase Invoice',
    subtitles: present(purchase.transaction_time, gstin && `GSTIN: ${gstin}`),
    facts: present(
      supplier && line('Supplier:', supplier),
      supplierGSTIN && line('GSTIN:', supplierGSTIN),
      line('Transaction Id:', purchase.receiving_id),
      line('InvoiceNumber:', purchase.invoice_number),
      line('Employee:', purchase.employee)
    ),
    tables: [{ headings: ['Desc', 'Price', 'Quantity', 'Total'], rows: bought.map(row) }],
    totals: present(
      // The lines are at their bare prices: without this they would not add up to the total.
      Math.abs(rest) >= 0.005 && line('Tax less discounts:', money(rest)),
      mainLine('Total:', money(total)),
      line('Payment Type', purchase.payment_type)
    )
  }
}
