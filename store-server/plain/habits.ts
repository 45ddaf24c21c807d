/** What the stand-in does for its client beyond what is promised, undone. */
import type { Request } from 'express'

export async function doPlainly(request: Request): Promise<void> {
  // The resumed sale takes the place of the one in the cart. Nobody promises that this one is kept.
  if (request.path === '/sales/unsuspendSaleRestApi') await callBefore(request, 'sales/cancel_saleRestApi')
}

async function callBefore({ headers }: Request, key: string): Promise<void> {
  await fetch(`http://${headers.host}/${key}`, {
    method: 'POST',
    headers: { mappsessionid: String(headers.mappsessionid) }
  })
}
