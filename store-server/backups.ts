import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises'
import { basename, join, relative, resolve } from 'node:path'
import dayjs from 'dayjs'
import { z } from 'zod'
import { userTypeOf } from './appTypes'
import type { AllDocuments } from './databases'
import type { EmployeeDocument } from './documents'
import { ADMIN_NAME, employeeId } from './people/employees'
import { refuse } from './refusal'
import { updateProgramDocuments } from './seeding/fillShop'
import { SETTINGS_ID } from './settings/defaultSettings'
import { IDENTITY_ID, type Shop } from './shop'

const EXTENSION = '.backup.json'

const documentList = z.array(z.looseObject({ _id: z.string().min(1) }))
const listWith = (id: string) => documentList.refine(documents => documents.some(({ _id }) => _id === id))

/** Without its settings or its administrator, a shop could not be used any more. */
const backupContent = z.object({
  maindb: documentList,
  coredb: listWith(SETTINGS_ID),
  licencedb: documentList,
  _users: listWith(employeeId(ADMIN_NAME)),
  secrets: documentList
} satisfies Record<keyof AllDocuments, typeof documentList>)

/** Writes all documents into one file and gives the backup's name. */
export async function writeBackup(shop: Shop, reason: string, location = ''): Promise<string> {
  const folder = folderInside(backupFolder(shop), location)
  const name = `${dayjs().format('YYYY-MM-DD[T]HH-mm-ss-SSS')}-${reason.replace(/\W/g, '').slice(0, 40)}`
  await mkdir(folder, { recursive: true }).catch(() => refuse('This backup folder could not be made.'))
  // It holds the password hashes: only the server's own user may read it.
  await writeFile(join(folder, name + EXTENSION), JSON.stringify(await shop.databases.readAll()), { mode: 0o600 })
  return name
}

/** Newest first. */
export async function listBackups(shop: Shop): Promise<string[]> {
  return (await backupFiles(shop)).map(nameOf).sort().reverse()
}

/**
 * The shop is as it was at the backup. It stays the same server for its devices, whose copies follow.
 * Gives the name of a backup of what was there until now.
 */
export async function restoreBackup(shop: Shop, name: string): Promise<string> {
  const documents = await readBackup(shop, name)
  const before = await writeBackup(shop, 'beforeRestore')
  await shop.databases.replaceAll(documents)
  await updateProgramDocuments(shop.databases)
  return before
}

const nameOf = (path: string) => basename(path, EXTENSION)

const backupFolder = ({ folder }: Shop) => join(folder, 'backUps')

/** Their paths below the backup folder. */
async function backupFiles(shop: Shop): Promise<string[]> {
  const folder = backupFolder(shop)
  await mkdir(folder, { recursive: true })
  return (await readdir(folder, { recursive: true })).filter(file => file.endsWith(EXTENSION))
}

/** What the backup holds, with the identity that this server has now. */
async function readBackup(shop: Shop, name: string): Promise<AllDocuments> {
  const file = (await backupFiles(shop)).find(path => nameOf(path) === name)
  if (!file) refuse('There is no such backup.', 404)
  const documents = parseBackup(await readFile(join(backupFolder(shop), file), 'utf8'))
  const { APP_TYPE } = documents._users.find(({ _id }) => _id === employeeId(ADMIN_NAME)) as EmployeeDocument
  if (APP_TYPE !== userTypeOf(shop.appType)) refuse(`This is a backup of a "${APP_TYPE}" shop. Nothing was changed.`)
  const identity = await shop.databases.stage('secrets').get(IDENTITY_ID)
  const secrets = documents.secrets.filter(({ _id }) => _id !== IDENTITY_ID)
  return { ...documents, secrets: [...secrets, identity!] }
}

function parseBackup(text: string): AllDocuments {
  try {
    return backupContent.parse(JSON.parse(text))
  } catch {
    return refuse('This backup is damaged. Nothing was changed.')
  }
}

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
