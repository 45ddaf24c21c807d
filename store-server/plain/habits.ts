/** What the stand-in does for its client beyond what is promised, undone. */
import type { Request } from 'express'
import type { PermissionMap } from '../documents'
import { OWN_RIGHTS } from '../people/permissions'

export async function doPlainly(request: Request): Promise<void> {
  // The resumed sale takes the place of the one in the cart. Nobody promises that this one is kept.
  if (request.path === '/sales/unsuspendSaleRestApi') await callBefore(request, 'sales/cancel_saleRestApi')
  if (request.path.startsWith('/employees')) giveOwnRights(request.body as { roles?: PermissionMap | [PermissionMap] })
}

async function callBefore({ headers }: Request, key: string): Promise<void> {
  await fetch(`http://${headers.host}/${key}`, {
    method: 'POST',
    headers: { mappsessionid: String(headers.mappsessionid) }
  })
}

/** No client is told of them: whoever has a module on the menu has them all. */
function giveOwnRights({ roles }: { roles?: PermissionMap | [PermissionMap] }): void {
  const [permissions = {}] = [roles ?? {}].flat()
  for (const [name, rights] of Object.entries(OWN_RIGHTS)) {
    const module = permissions[name]
    for (const right of module ? rights : []) module[right] = { allowed: module.viewOnMenu }
  }
}
