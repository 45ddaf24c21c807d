/**
 * The only place where the data of a shop is replaced: by a backup, or by what an empty shop has. That takes minutes in
 * a big shop, and no half of it is any use. So a note on disk says what has begun, and a start that finds it ends the
 * work before the shop opens.
 */
import { backupFolder, checkBackup, documentsOfBackup, writeBackup } from './backups'
import type { PlacedDocument } from './databases'
import type { StoredDocument } from './documents'
import { LOCAL_PREFIX } from './documentStore'
import { deleteExports } from './exportFolder'
import { dropCarts, replaceCarts } from './openCarts'
import { ADMIN_NAME } from './people/employees'
import { passwordId, type PasswordDocument } from './people/passwords'
import { withProgress } from './progress'
import type { Push } from './pushes'
import type { CallContext } from './restCalls'
import { emptyShop } from './seeding/fillShop'
import { updateShop } from './seeding/updateShop'
import { endOtherSessions } from './sessions'
import { IDENTITY_ID, type Shop, type ShopDescription } from './shop'

/** What there is of a shop before it opens. */
export type ShopPlace = ShopDescription & Pick<Shop, 'databases' | 'folder'>

interface Note extends StoredDocument {
  /** Absent: the shop is being emptied. */
  backup?: { name: string; documents: number }
}

const NOTE_ID = `${LOCAL_PREFIX}replacement`

/** Gives the name of a backup of what was there until now. */
export async function replaceData(context: CallContext, name?: string): Promise<string> {
  const { shop } = context
  shop.isBeingReplaced = true
  try {
    return await replaceWith(context, name)
  } finally {
    shop.isBeingReplaced = false
  }
}

async function replaceWith(context: CallContext, name?: string): Promise<string> {
  const { shop } = context
  const backup = name ? { name, documents: await checkBackup(shop, name) } : undefined
  const before = await writeBackup(shop, backup ? 'beforeRestore' : 'beforeReset')
  const note: Note = { _id: NOTE_ID, backup }
  const password = await passwordOfCaller(context)
  await shop.databases.write('secrets', [note])
  await replace(shop, note, shop.push)
  endOtherSessions(context, (await passwordOfCaller(context)) === password)
  return before
}

/** An account of the same name may be somebody else's in the new data: only who could log in to it stays. */
async function passwordOfCaller({ session, shop }: CallContext): Promise<string | undefined> {
  return (await shop.databases.stage('secrets').get<PasswordDocument>(passwordId(session.user.name)))?.hash
}

/** Called before the shop opens. */
export async function finishReplacing(shop: ShopPlace): Promise<void> {
  const note = await shop.databases.stage('secrets').get<Note>(NOTE_ID)
  if (!note) return
  const name = note.backup?.name
  console.log(`The shop was stopped while it was being ${name ? 'restored' : 'emptied'}. This is finished first …`)
  await replace(shop, note).catch((error: Error) => {
    if (!name) throw error
    throw new Error(
      `it was stopped while it was being restored to ${name}, and that can't be finished: ${error.message}\n` +
        `Put this backup, or another one under its name, into ${backupFolder(shop)}, then start the shop again.`
    )
  })
}

/** May be done again after any part of it. */
async function replace(shop: ShopPlace, { backup }: Note, push: Push = () => {}): Promise<void> {
  const { databases } = shop
  await databases.replaceAll(
    backup
      ? withProgress(push, 'Restoring', backup.documents, contentOfBackup(shop, backup.name))
      : contentOfEmptyShop(shop),
    { forgetsHistory: !backup }
  )
  if (!backup) await deleteExports(shop)
  await updateShop(databases, shop.appType)
  const [maindb, secrets] = [databases.stage('maindb'), databases.stage('secrets')]
  await (backup ? replaceCarts : dropCarts)(maindb)
  await maindb.commit()
  secrets.remove(NOTE_ID)
  await secrets.commit()
}

/** It stays the same server for its devices, whose copies follow. */
async function* contentOfBackup(shop: ShopPlace, name: string): AsyncGenerator<PlacedDocument> {
  yield await secretOf(shop, IDENTITY_ID)
  for await (const placed of documentsOfBackup(shop, name)) if (placed[1]._id !== IDENTITY_ID) yield placed
}

/** The administrator keeps the password, so that somebody can still log in. */
async function* contentOfEmptyShop(shop: ShopPlace): AsyncGenerator<PlacedDocument> {
  yield await secretOf(shop, IDENTITY_ID)
  yield await secretOf(shop, passwordId(ADMIN_NAME))
  for (const [name, documents] of Object.entries(emptyShop(shop)))
    for (const document of documents) yield [name as keyof ReturnType<typeof emptyShop>, document]
}

const secretOf = async ({ databases }: ShopPlace, id: string): Promise<PlacedDocument> => [
  'secrets',
  (await databases.stage('secrets').get(id))!
]
