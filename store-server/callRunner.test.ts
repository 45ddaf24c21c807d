import { EventEmitter, once } from 'node:events'
import { expect, it, onTestFinished, vi } from 'vitest'
import { callRunner } from './callRunner'
import { openDatabases } from './databases'
import { followedIndex } from './followedIndex'
import { restCall } from './restCalls'
import { createSessions } from './sessions'
import type { Shop } from './shop'

const noLogin = 'Nobody has to log in to a test.'

async function openRunner() {
  const databases = await openDatabases()
  onTestFinished(databases.close)
  const run = callRunner({ databases, sessions: createSessions(), push: () => {} } as unknown as Shop)
  return { databases, call: (call: ReturnType<typeof restCall>) => run({ call, subject: '', input: {} }) }
}

const store = (name: string) =>
  restCall({ verb: 'post', noLogin, answer: ({ maindb }) => maindb.put({ _id: 'note_1', name } as never) })

it('a call that only reads sees what was stored before it, and no other waits for its end', async () => {
  const { call } = await openRunner()
  const news = new EventEmitter()
  const read = restCall({
    verb: 'get',
    noLogin,
    onlyReads: true,
    async answer({ maindb }) {
      const before = await maindb.get('note_1')
      await once(news, 'second')
      return [before, await maindb.get('note_1')]
    }
  })
  void call(store('first'))
  const answer = call(read)
  await call(store('second'))
  news.emit('second')
  expect(await answer).toMatchObject([{ name: 'first' }, { name: 'second' }])
  await expect(call({ ...store('third'), onlyReads: true })).rejects.toThrow('writes')
})

it('a power cut may leave a password without its employee, but none without a password', async () => {
  const { databases, call } = await openRunner()
  const stage = databases.stage
  vi.spyOn(databases, 'stage').mockImplementation(name => ({
    ...stage(name),
    ...(name === 'secrets' && { commit: () => Promise.reject(new Error('The power is gone')) })
  }))
  const create = restCall({
    verb: 'post',
    noLogin,
    answer({ secrets, users }) {
      users.put({ _id: 'org.couchdb.user:anna' })
      secrets.put({ _id: 'password_anna' })
    }
  })
  await expect(call(create)).rejects.toThrow('The power is gone')
  expect(await stage('_users').get('org.couchdb.user:anna')).toBeUndefined()
})

it('a call that lacks an index holds up nobody while that is read', async () => {
  const { databases, call } = await openRunner()
  const { maindb } = databases.replicated
  const news = new EventEmitter()
  vi.spyOn(maindb, 'info').mockImplementationOnce(() => once(news, 'stored').then(() => maindb.info()))
  const names = followedIndex(['note'], { keysOf: note => [(note as unknown as { name: string }).name] })
  const search = restCall({ verb: 'post', noLogin, answer: async ({ shop }) => (await names(shop)).idsOf('first') })
  const found = call(search)
  await call(store('first'))
  news.emit('stored')
  expect(await found).toEqual(['note_1'])
})

it('all documents are read as they are at the beginning, whatever is written meanwhile', async () => {
  const { databases } = await openRunner()
  const ids = Array.from({ length: 250 }, (_, number) => `note_${number + 100}`)
  const notes = (name: string, of = ids) => of.map(_id => ({ _id, name }))
  await databases.write('maindb', notes('old'))

  const read = new Map<string, unknown>()
  await databases.readAll(async documents => {
    for await (const [, { _id, name }] of documents as AsyncGenerator<[string, { _id: string; name: string }]>) {
      expect(read.has(_id)).toBe(false)
      read.set(_id, name)
      if (read.size !== 120) continue
      await databases.write('maindb', notes('new', [...ids.filter((_, index) => index % 3), 'note_999']))
      const store = databases.stage('maindb')
      for (const id of ids.filter((_, index) => index % 5 === 0)) store.remove(id)
      await store.commit()
    }
  })
  expect([...read].toSorted()).toEqual(ids.map(id => [id, 'old']))
})
