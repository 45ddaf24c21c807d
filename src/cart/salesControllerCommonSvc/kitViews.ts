/** The windows that the kit opens over its screen: each one once at a time, and none after the visit. */
import { getCurrentScope, onScopeDispose, watch } from 'vue'
import type { Services } from '../../core/services'
import type { ModalView } from '../../common/overlays/modalViews'

export const SALE_TEMPLATES = {
  batches: 'Sales/itemBatches',
  onTheGoPrice: 'Common/OntheGoItemPrice',
  uniqueUnits: 'Sales/uniqueItemsForSale',
  foundItems: 'Sales/salesSelectItem',
  weighing: 'Sales/weighingMachineReading',
  suspendedSales: 'Sales/suspendedSales',
  receipt: 'Common/receipt',
  kotReceipt: 'Common/kotReceipt'
}

export interface KitViews<ViewName extends string = keyof typeof SALE_TEMPLATES> {
  isVisitOver(): boolean
  open(name: ViewName): void
  close(name: ViewName): void
  /** Resolves when it is gone, whoever closed it. */
  closed(name: ViewName): Promise<void>
}

export function kitViews<ViewName extends string>(
  screen: object,
  { modalViews }: Services,
  templates: Record<ViewName, string>
): KitViews<ViewName> {
  const views = new Map<ViewName, ModalView>()
  let isVisitOver = false
  if (getCurrentScope()) onScopeDispose(() => void (isVisitOver = true))

  const isOpen = (name: ViewName) => Boolean(views.get(name)?.isShown)

  return {
    isVisitOver: () => isVisitOver,
    open(name) {
      if (isVisitOver || isOpen(name)) return
      const view = modalViews.create(templates[name], screen)
      views.set(name, view)
      view.show()
    },
    close: name => views.get(name)?.remove(),
    closed: name =>
      new Promise(resolve => {
        if (isOpen(name))
          watch(
            () => isOpen(name),
            () => resolve(),
            { once: true, flush: 'sync' }
          )
        else resolve()
      })
  }
}
