/** What the stand-in does for its client beyond what is promised, undone. */
import type { Request } from 'express'
import type { PermissionMap } from '../documents'
import { OWN_RIGHTS } from '../people/permissions'

const HEADER = 'by-hand'

/** What a test sends with these is taken as it is: it may prepare more briefly than clients do. */
export const BY_HAND = { [HEADER]: 'yes' }

export const isByHand = ({ headers }: Pick<Request, 'headers'>) => HEADER in headers

/** What these put into the cart takes the place of what is there. Nobody promises that this one is kept, or asked about. */
const FILL_CART = [
  '/sales/unsuspendSaleRestApi',
  '/sales/loadHDOrderRestApi',
  '/sales/loadKotToCartRestApi',
  '/sales/loadAllOrderItemBeforeCheckOutRestApi'
]

const SAVE_SETTINGS = '/applicationSettings/updateApplicationSettings'

const SALE = 'sales/getSalesRestApi'
const PURCHASE = 'receivings/getReceivingsRestApi'

/** The calls that name a line of a cart: the field that does, and the call that gives the cart. */
const LINE_NAMES: Record<string, [field: string, cart: string] | undefined> = {
  '/sales/DeleteItemFromCartRestApi': ['item', SALE],
  '/sales/editItemRestApi': ['line', SALE],
  '/sales/updateUnit': ['line', SALE],
  '/receivings/DeleteItemFromCartRestApi': ['item', PURCHASE],
  '/receivings/editRecvItemRestApi': ['line', PURCHASE],
  '/receivings/removeItemfromReceivingsRestApi': ['line', PURCHASE]
}

export async function doPlainly(request: Request): Promise<void> {
  const { path } = request
  if (path.startsWith('/employees')) giveOwnRights(request.body as { roles?: PermissionMap | [PermissionMap] })
  if (isByHand(request)) return
  if (FILL_CART.includes(path)) await ask(request, 'POST', 'sales/cancel_saleRestApi')
  if (path === SAVE_SETTINGS) await replaceSettings(request)

  const naming = LINE_NAMES[path]
  if (!naming) return
  const [name, read] = naming
  const body = request.body as Record<string, number>
  // It is refused to who may not trade, and so will be what was asked.
  const { cart = [] } = await ask<{ cart?: { line: number }[] }>(request, 'GET', read)
  body[name] = cart[body[name] - 1]?.line ?? 0
}

/** Whatever another device has saved since the sent ones were read is lost. */
async function replaceSettings(request: Request): Promise<void> {
  const { _rev } = await ask<{ _rev: string }>(request, 'GET', 'applicationSettings/getApplicationSettings')
  Object.assign(request.body as object, { _rev })
}

/** Lines are numbered anew when one is deleted. */
export const numberedAnew = <Line extends object>(lines: readonly Line[]) =>
  lines.map((line, place) => ({ ...line, line: place + 1 }))

async function ask<Answer>({ headers }: Request, method: string, key: string): Promise<Answer> {
  const answer = await fetch(`http://${headers.host}/${key}`, {
    method,
    headers: { mappsessionid: String(headers.mappsessionid), ...BY_HAND }
  })
  return answer.json() as Promise<Answer>
}

interface SentRights {
  roles: PermissionMap | [PermissionMap]
}

/** No client is told of them: whoever has a module on the menu has them all. */
function giveOwnRights({ roles = {} }: Partial<SentRights> = {}): void {
  const [permissions = {}] = [roles].flat()
  for (const [name, rights] of Object.entries(OWN_RIGHTS)) {
    const module = permissions[name]
    for (const right of module ? rights : []) module[right] = { allowed: module.viewOnMenu }
  }
}
