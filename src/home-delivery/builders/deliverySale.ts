/** A delivery's sale as the device builds it by itself, without the store server's cart. */
import type { ItemBatch, ItemInfo } from '../../catalogue/itemDocuments'
import type { UniqueDetails } from '../../common/screenKit'
import type { SettingsDocument } from '../../settings/settingsDocument'
import type { SalePayment } from '../../cart/serverSale'

export type FormItem = ItemInfo & { item_id: number }

export interface DeliveryLine extends Partial<UniqueDetails>, Record<string, unknown> {
  line: number
  item_id: number
  stockKey: ItemBatch['stockKey']
  quantity_purchased: number
  is_serialized?: boolean
  imeiCount?: number
}

export interface DeliverySale {
  sales_info: {
    pProfileId?: number
    /** In ms. */
    sale_time: string
    customer_id?: number
    employee_id?: string
    comment: string
    round_off_method?: string
    globalDiscountInfo: { amt: number; percent: number; discountMethod?: string }
  }
  ui: {
    print_after_sale?: boolean
    allIMEINumbers: (string | number)[]
    allSerialnumbers: (string | number)[]
    /** The highest line number given so far. */
    maxLine: number
  }
  fullInfo: { employeeFullName: string; profile?: object; customer?: object; applicationSettings: SettingsDocument }
  payments: SalePayment[]
  sale_items: DeliveryLine[]
  temp: object
  computation: object
  status: object
  bSuccess: boolean
  message: string
  sale_id: number
}
