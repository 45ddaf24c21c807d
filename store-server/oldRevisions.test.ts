import { randomBytes } from 'node:crypto'
import { mkdtemp, readdir, rm, stat } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { openDatabases } from './databases'

const NOTE_BYTES = 100_000
const CHANGES = 300

async function sizeOf(folder: string): Promise<number> {
  const files = await readdir(folder)
  const sizes = await Promise.all(files.map(async file => (await stat(join(folder, file))).size))
  return sizes.reduce((sum, size) => sum + size, 0)
}

it('forgets the many revisions of an earlier version while others write, keeps few from then on, and frees the disk', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'revisions-'))
  const databases = await openDatabases(folder)
  onTestFinished(async () => {
    await databases.close()
    await rm(folder, { recursive: true })
  })
  const { maindb } = databases.replicated
  const note = (text: string, _id = 'note_1') => ({ _id, text })
  const change = () => databases.write('maindb', [note(randomBytes(NOTE_BYTES / 2).toString('hex'))])
  const revisions = async () => (await maindb.get('note_1', { revs_info: true }))._revs_info!
  const stored = async () => (await revisions()).filter(({ status }) => status === 'available').length
  for (let count = 0; count < CHANGES; count++) await change()
  for (let count = 0; count <= 100; count++) await databases.write('maindb', [note(String(count), 'table_1')])
  const before = await sizeOf(join(folder, 'databases/maindb'))

  const isForgotten = databases.forgetOldRevisions(AbortSignal.timeout(60_000))
  await databases.write('maindb', [note('written meanwhile')])
  const call = databases.stage('maindb')
  call.remove('table_1')
  await call.commit()
  await isForgotten
  expect(await maindb.get('note_1')).toMatchObject({ text: 'written meanwhile' })
  expect(await stored()).toBeLessThan(105)
  expect(await sizeOf(join(folder, 'databases/maindb'))).toBeLessThan(before / 2)

  await change()
  expect(await revisions()).toHaveLength(100)
})
