import { execFileSync } from 'node:child_process'
import { cp, mkdtemp, readdir, rename, rm, stat } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { editBackup } from '../test/harness/editBackup'
import { signIn } from '../test/harness/testClient'
import { startStoreServer, type StoreServer } from './storeServer'

/** No file of this process can grow beyond it. As on a full disk, the first part of a write still gets through. */
const limitFiles = (bytes: number | 'unlimited') =>
  execFileSync('prlimit', ['--pid', String(process.pid), `--fsize=${bytes}:`])

async function sizeOfLog(database: string): Promise<number> {
  const log = (await readdir(database)).find(name => name.endsWith('.log'))!
  return (await stat(join(database, log))).size
}

async function unitsOf({ databases }: StoreServer): Promise<string[]> {
  const range = { startkey: 'unit_', endkey: 'unit_\uffff', include_docs: true }
  const { rows } = await databases.maindb.allDocs<{ name: string }>(range)
  return rows.map(({ doc }) => doc!.name)
}

async function shopFolder(): Promise<string> {
  const folder = await mkdtemp(join(tmpdir(), 'full-disk-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  return folder
}

async function open(folder: string) {
  const server = await startStoreServer({ folder })
  onTestFinished(() => server.close())
  return { server, call: await signIn(server) }
}

/** Leaves room for only so much more in the main database. */
async function fillDisk(folder: string, bytesLeft: number): Promise<void> {
  limitFiles((await sizeOfLog(join(folder, 'databases/maindb'))) + bytesLeft)
  onTestFinished(() => void limitFiles('unlimited'))
}

it('after a write that found no room, the books keep all that was answered, and nothing more is accepted', async () => {
  const folder = await shopFolder()
  const { server, call } = await open(join(folder, 'data'))
  const answered = await unitsOf(server)

  /** Gives what the refusal says, if there is one. */
  async function createUnits(): Promise<unknown> {
    for (let number = 0; number < 50; number++) {
      const name = `Unit ${answered.length}`
      const { status, body } = await call('post', 'globalConfigs/createUnit', { name })
      if (status !== 200) return body.message
      answered.push(name)
    }
  }

  await fillDisk(join(folder, 'data'), 5000)
  const told = await createUnits()
  limitFiles('unlimited')
  expect(told).toContain('could not write to its disk')
  expect(await createUnits()).toBe(told)

  // What a killed server leaves.
  await cp(join(folder, 'data'), join(folder, 'copy'), { recursive: true })
  const next = await open(join(folder, 'copy'))
  expect((await unitsOf(next.server)).sort()).toEqual(answered.sort())
})

it('a restore that was cut off is finished by the next start, or that says what it lacks', async () => {
  const folder = await shopFolder()
  const { server, call } = await open(folder)
  const backUps = join(folder, 'backUps')
  await call('post', 'backUpAndRestore/takeBackUp', { reason: 'casual' })
  const [file] = await readdir(backUps)
  const names = Array.from({ length: 2000 }, (_, number) => `Unit ${number}`)
  const lines = names.map(name => `${JSON.stringify(['maindb', { _id: `unit_${name}`, name }])}\n`)
  await editBackup(join(backUps, file), before => before + lines.join(''))

  await fillDisk(folder, 700_000)
  const restoreLocation = file.replace('.backup.gz', '')
  const { body } = await call('post', 'backUpAndRestore/restoreBackUp', { restoreLocation })
  limitFiles('unlimited')
  expect(body.message).toContain('could not write to its disk')
  const { length } = await unitsOf(server)
  expect([length > 1, length < names.length]).toEqual([true, true])
  await server.close()

  await rename(join(backUps, file), join(folder, file))
  await expect(startStoreServer({ folder })).rejects.toThrow(`Put this backup, or another one under its name, into`)
  await rename(join(folder, file), join(backUps, file))
  const next = await open(folder)
  expect((await unitsOf(next.server)).sort()).toEqual(['Nos', ...names.sort()])
})
