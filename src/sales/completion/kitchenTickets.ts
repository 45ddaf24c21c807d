import type { Services } from '../../core/services'
import type { StoredSale } from '../../cart/serverSale'

type Ordered = Pick<StoredSale, 'cart' | 'employee' | 'customer' | 'transaction_time'> & { sale_id: number | string }

/** A kitchen order ticket for each printer profile that has something to prepare. */
export function printCategoryWise({ COMMONFUNC, printHelperSvc }: Services, sale: Ordered): void {
  for (const [key, kot_items] of Object.entries(COMMONFUNC.getUniqueCategoriesByItemList(sale.cart))) {
    const ticket = {
      kotInfo: { kot_items },
      user: sale.employee,
      customer: sale.customer,
      tableNo: '',
      order_no: sale.sale_id,
      sale_time: sale.transaction_time
    }
    printHelperSvc.printKot(ticket, COMMONFUNC.getKOTProfilePrinterNameFromPrinterObj(key))
  }
}
