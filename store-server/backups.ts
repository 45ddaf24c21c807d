import { mkdir, readdir, writeFile } from 'node:fs/promises'
import { basename, join, relative, resolve } from 'node:path'
import { refuse } from './refusal'
import type { Shop } from './shop'

const EXTENSION = '.backup.json'

/** Writes all documents into one file and gives the backup's name. */
export async function writeBackup(shop: Shop, reason: string, location: string): Promise<string> {
  const folder = folderInside(backupFolder(shop), location)
  const name = `${new Date().toISOString().slice(0, 19).replace(/:/g, '-')}-${reason.replace(/\W/g, '').slice(0, 40)}`
  await mkdir(folder, { recursive: true }).catch(() => refuse('This backup folder could not be made.'))
  // It holds the password hashes: only the server's own user may read it.
  await writeFile(join(folder, name + EXTENSION), JSON.stringify(await shop.databases.readAll()), { mode: 0o600 })
  return name
}

/** Newest first. */
export async function listBackups(shop: Shop): Promise<string[]> {
  const folder = backupFolder(shop)
  await mkdir(folder, { recursive: true })
  const files = await readdir(folder, { recursive: true })
  return files
    .filter(file => file.endsWith(EXTENSION))
    .map(file => basename(file, EXTENSION))
    .sort()
    .reverse()
}

const backupFolder = ({ folder }: Shop) => join(folder, 'backUps')

/** A client may name any path ("C:/ProgramData/backUps"), but it stays inside the server's own folder. */
function folderInside(root: string, path: string): string {
  const folder = resolve(
    root,
    path
      .replace(/\\/g, '/')
      .replace(/^[a-z]:/i, '')
      .replace(/^\/+/, '')
  )
  return relative(root, folder).startsWith('..') ? refuse('This folder is outside the backup folder.') : folder
}
