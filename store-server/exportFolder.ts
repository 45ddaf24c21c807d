import { chmod, mkdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import type { Shop } from './shop'

type Place = Pick<Shop, 'folder'>

const pathOf = ({ folder }: Place) => join(folder, 'tally')

/** What was written for the accounts program. It names customers: only the server's own user may read it. */
export async function exportFolder(shop: Place): Promise<string> {
  const folder = pathOf(shop)
  await mkdir(folder, { recursive: true })
  await chmod(folder, 0o700)
  return folder
}

export const deleteExports = (shop: Place) => rm(pathOf(shop), { recursive: true, force: true })
