import { execFileSync } from 'node:child_process'
import { cp, mkdtemp, readdir, rm, stat } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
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

it('after a write that found no room, the books keep all that was answered, and nothing more is accepted', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'full-disk-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  const [data, copy] = [join(folder, 'data'), join(folder, 'copy')]
  const server = await startStoreServer({ folder: data })
  onTestFinished(() => server.close())
  const call = await signIn(server)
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

  limitFiles((await sizeOfLog(join(data, 'databases/maindb'))) + 5000)
  onTestFinished(() => void limitFiles('unlimited'))
  const told = await createUnits()
  limitFiles('unlimited')
  expect(told).toContain('could not write to its disk')
  expect(await createUnits()).toBe(told)

  // What a killed server leaves.
  await cp(data, copy, { recursive: true })
  const next = await startStoreServer({ folder: copy })
  onTestFinished(() => next.close())
  expect((await unitsOf(next)).sort()).toEqual(answered.sort())
})
