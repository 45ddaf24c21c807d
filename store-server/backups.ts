import { createReadStream, createWriteStream } from 'node:fs'
import { mkdir, readdir, readFile, rename, rm, stat, statfs } from 'node:fs/promises'
import { basename, join, relative, resolve } from 'node:path'
import { pipeline as pipe } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { createGunzip, createGzip } from 'node:zlib'
import dayjs from 'dayjs'
import { z } from 'zod'
import { inTurn } from '../src/core/inTurn'
import { userTypeOf } from './appTypes'
import { ALL_NAMES, type PlacedDocument } from './databases'
import type { EmployeeDocument } from './documents'
import { ADMIN_NAME, employeeId } from './people/employees'
import { passwordId } from './people/passwords'
import { withProgress } from './progress'
import { refuse } from './refusal'
import { SETTINGS_ID } from './settings/defaultSettings'
import type { Shop } from './shop'

/** A document with its database on each line, so that nobody ever has to hold all of them. */
const ENDING = '.backup.gz'
/** All documents as one text, as earlier versions wrote them. */
const FORMER_ENDING = '.backup.json'

const placedDocument = z.tuple([z.enum(ALL_NAMES), z.looseObject({ _id: z.string().min(1) })])

/** Without one of these nobody could use the shop any more. */
const NEEDED = [SETTINGS_ID, employeeId(ADMIN_NAME), passwordId(ADMIN_NAME)]

const WRITTEN_AT_ONCE = 100_000

type Place = Pick<Shop, 'folder'>

/** They share the unfinished file. And what a restore replaces is in a backup first, so it begins when no other is being written. */
const afterTheLast = inTurn()

/**
 * Writes all documents, as they are when this is called, into one file and gives the backup's name. Call it between
 * two writing calls, before anything is awaited: it would hold half of what one of them changes.
 */
export const writeBackup = (shop: Shop, reason: string, location?: string): Promise<string> =>
  shop.databases.readAll(documents => afterTheLast(() => write(shop, documents, reason, location)))

async function write(
  shop: Shop,
  documents: AsyncGenerator<PlacedDocument>,
  reason: string,
  location = ''
): Promise<string> {
  const folder = folderInside(backupFolder(shop), location)
  const name = `${dayjs().format('YYYY-MM-DD[T]HH-mm-ss-SSS')}-${reason.replace(/\W/g, '').slice(0, 40)}`
  await mkdir(folder, { recursive: true }).catch(() => refuse('This backup folder could not be made.'))
  // In no list of backups. What one that was cut off has left there, the next writes over.
  const unfinished = join(backupFolder(shop), 'unfinished')
  try {
    // It holds the password hashes: only the server's own user may read them.
    await pipeline(linesOf(shop, documents), createGzip(), createWriteStream(unfinished, { mode: 0o600, flush: true }))
    await rename(unfinished, join(folder, name + ENDING))
  } catch (error) {
    await rm(unfinished, { force: true })
    if ((error as NodeJS.ErrnoException).code !== 'ENOSPC') throw error
    refuse(`The disk has no room for a backup. ${await roomOfBackups(shop)}`)
  }
  return name
}

async function* linesOf({ databases, push }: Shop, documents: AsyncGenerator<PlacedDocument>): AsyncGenerator<string> {
  let lines = ''
  for await (const document of withProgress(push, 'Writing the backup', await databases.size(), documents)) {
    lines += `${JSON.stringify(document)}\n`
    // To compress each by itself takes three times as long.
    if (lines.length < WRITTEN_AT_ONCE) continue
    yield lines
    lines = ''
  }
  yield lines
}

/** Nothing removes backups but the owner, who has to know when it is time. */
export async function roomOfBackups(shop: Place): Promise<string> {
  const folder = backupFolder(shop)
  const files = await Promise.all((await backupFiles(shop)).map(file => stat(join(folder, file))))
  const { bavail, bsize } = await statfs(folder)
  const room = (bytes: number) => (bytes < 1e9 ? `${(bytes / 1e6).toFixed(1)} MB` : `${(bytes / 1e9).toFixed(1)} GB`)
  const taken = files.reduce((sum, { size }) => sum + size, 0)
  return `The backups take ${room(taken)}, ${room(bavail * bsize)} are free.`
}

/** Newest first. */
export async function listBackups(shop: Place): Promise<string[]> {
  return (await backupFiles(shop)).map(nameOf).sort().reverse()
}

/** Refuses one that this shop could not work with. Gives the number of its documents. */
export async function checkBackup(shop: Shop, name: string): Promise<number> {
  const path = await pathOf(shop, name)
  const found = new Map<string, PlacedDocument[1]>()
  let amount = 0
  try {
    for await (const [, document] of readBackup(path)) {
      amount++
      if (NEEDED.includes(document._id)) found.set(document._id, document)
    }
  } catch {
    found.clear()
  }
  if (found.size < NEEDED.length) refuse('This backup is damaged. Nothing was changed.')
  const { APP_TYPE } = found.get(employeeId(ADMIN_NAME)) as EmployeeDocument
  if (APP_TYPE !== userTypeOf(shop.appType)) refuse(`This is a backup of a "${APP_TYPE}" shop. Nothing was changed.`)
  return amount
}

/** One document after another, as they were written. */
export async function* documentsOfBackup(shop: Place, name: string): AsyncGenerator<PlacedDocument> {
  yield* readBackup(await pathOf(shop, name))
}

async function* readBackup(path: string): AsyncGenerator<PlacedDocument> {
  if (path.endsWith(ENDING)) {
    for await (const line of linesIn(path)) yield placedDocument.parse(JSON.parse(line))
    return
  }
  const documents = JSON.parse(await readFile(path, 'utf8')) as Record<string, unknown[]>
  for (const [name, list] of Object.entries(documents))
    for (const document of list) yield placedDocument.parse([name, document])
}

async function* linesIn(path: string): AsyncGenerator<string> {
  const text = pipe(createReadStream(path), createGunzip(), () => {
    // What fails is thrown where the text is read.
  }).setEncoding('utf8')
  let rest = ''
  for await (const part of text) {
    const lines = (rest + part).split('\n')
    rest = lines.pop()!
    yield* lines
  }
}

const nameOf = (path: string) => basename(basename(path, ENDING), FORMER_ENDING)

export const backupFolder = ({ folder }: Place) => join(folder, 'backUps')

/** Their paths below the backup folder. */
async function backupFiles(shop: Place): Promise<string[]> {
  const folder = backupFolder(shop)
  await mkdir(folder, { recursive: true })
  const files = await readdir(folder, { recursive: true })
  return files.filter(file => file.endsWith(ENDING) || file.endsWith(FORMER_ENDING))
}

async function pathOf(shop: Place, name: string): Promise<string> {
  const file = (await backupFiles(shop)).find(path => nameOf(path) === name)
  return file ? join(backupFolder(shop), file) : refuse('There is no such backup.', 404)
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
