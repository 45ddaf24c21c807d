import type { z } from 'zod'
import type { Right } from '../people/permissions'
import { needRight, restCall, type CallContext, type RestCall, type Verb } from '../restCalls'
import { newPurchase, type OpenPurchase } from './openPurchase/openPurchase'
import { purchaseAnswer } from './openPurchase/purchaseAnswer'
import { supplierOf } from './supplier'

/** What a call does to the purchase in progress. A text that it gives is shown as a warning. */
type Change<Request> = (
  purchase: OpenPurchase,
  request: Request,
  context: CallContext
) => void | Promise<void> | Promise<string | undefined>

/** A call that answers with the whole purchase after the change. */
export function purchaseCall<Input extends z.ZodType>(
  verb: Verb,
  input: Input,
  change: Change<z.output<Input>>,
  right: Right | readonly Right[] = 'purchases.purchase'
): RestCall {
  return restCall({
    verb,
    right,
    input,
    async answer(context, request) {
      const warning = await change(purchaseInProgress(context), request, context)
      const purchase = purchaseInProgress(context)
      const answer = purchaseAnswer(purchase, context.settings, await supplierOf(context.maindb, purchase))
      return warning ? { ...answer, warning } : answer
    }
  })
}

/** Who buys may not send goods back for money. */
export function checkMode(context: CallContext, { mode }: OpenPurchase): void {
  if (mode === 'return') needRight(context, ['purchases.return'])
}

export const purchaseInProgress = ({ session }: CallContext): OpenPurchase => (session.state.purchase ??= newPurchase())
