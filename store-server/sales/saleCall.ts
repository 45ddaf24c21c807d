import type { z } from 'zod'
import { TABLE_RIGHTS, type Right } from '../people/permissions'
import { Refusal } from '../refusal'
import { needRight, restCall, type CallContext, type RestCall, type Verb } from '../restCalls'
import { readPayments } from '../restaurant/tables'
import { customerOfSale } from './openSale/customerOfSale'
import { isBill, newSale, type OpenSale } from './openSale/openSale'
import { saleAnswer } from './openSale/saleAnswer'

export const SELLING_RIGHTS = ['sales.makeSale', 'takeAway.makeSale'] as const
export const RETURNING_RIGHTS = ['sales.makeReturn', 'takeAway.makeReturn'] as const
/** A waiter fills the same cart as a cashier does. */
export const CART_RIGHTS = [...SELLING_RIGHTS, ...TABLE_RIGHTS] as const

/** What a call does to the sale in progress. A text that it gives is shown as a warning. */
type Change<Request> = (
  sale: OpenSale,
  request: Request,
  context: CallContext
) => void | Promise<void> | Promise<string | undefined>

/** A call that answers with the whole sale after the change. */
export function saleCall<Input extends z.ZodType>(
  verb: Verb,
  input: Input,
  change: Change<z.output<Input>>,
  right: readonly Right[] = CART_RIGHTS
): RestCall {
  return restCall({
    verb,
    right,
    input,
    async answer(context, request) {
      const warning = await change(await openCart(context), request, context)
      return { ...(await answerSale(context)), warning: warning ?? false }
    }
  })
}

/**
 * Of some calls clients show no more than the HTTP status when they fail. Their refusals go out as a
 * successful answer that is a text: that one the cashier gets to read.
 */
export function withReadableRefusal(call: RestCall): RestCall {
  return {
    ...call,
    async answer(context, sent) {
      try {
        return await call.answer(context, sent)
      } catch (error) {
        throw error instanceof Refusal && error.status !== 403 ? new Refusal(error.message, 200) : error
      }
    }
  }
}

/** Who is paid at the counter may not be at the tables, nor the other way round, and who sells may not give money back. */
export function checkMayBePaid(context: CallContext, sale: OpenSale): void {
  needRight(context, isBill(sale) ? ['tables.takePayment'] : SELLING_RIGHTS)
  if (sale.mode === 'return') needRight(context, RETURNING_RIGHTS)
}

export const saleInProgress = ({ session }: CallContext): OpenSale => (session.state.sale ??= newSale())

/** The sale in progress, with what other devices have taken for the same bill. */
export async function openCart(context: CallContext): Promise<OpenSale> {
  const sale = saleInProgress(context)
  await readPayments(context, sale)
  return sale
}

async function answerSale(context: CallContext) {
  const sale = saleInProgress(context)
  const customer = await customerOfSale(sale, context.maindb)
  // Only a stored sale has its change.
  const { amount_change: _change, ...answer } = saleAnswer(sale, context.settings, customer)
  return { ...answer, employee_id: context.session.user.name }
}
