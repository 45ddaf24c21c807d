/*
 * Drives `writeOnce` through the ways a call can end, with stubbed `send` and `check` functions,
 * and compares the result, the error and the popup that the user sees. Further cases cover the
 * states in which nothing leaves the device, the order of receipt and message, and `arrivalOf`.
 * Test services are made afresh for each call, so no popup or state carries over.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { createTestServices } from '../../test/harness/testServices'
import { NO_ANSWER } from './restClient'
import { arrivalOf, writeOnce, type Write } from './writeOnce'

/**
 * Compared as whole strings with what `writeOnce` builds from "The sale", so the curly apostrophe
 * counts too.
 */
const STORED = 'The store server’s answer was lost. The sale is stored: do not enter it again.'
const NOT_STORED = 'The store server did not answer. The sale is not stored: please try again.'
const IN_DOUBT = 'The store server did not answer. The sale may be stored: look before you enter it again.'

const gives = (value?: string) => () => Promise.resolve(value)
const fails = (reason: unknown) => () => Promise.reject(reason)
const lost = fails(NO_ANSWER)
const refused = fails('The cart is empty')

afterEach(() => vi.useRealTimers())

it.each<[string, Omit<Write<unknown, string>, 'what'>, { result?: string; error?: string; told?: string }]>([
  ['answered', { send: gives('answer'), check: gives('found') }, { result: 'answer' }],
  ['refused', { send: refused, check: gives('found') }, { error: 'The cart is empty' }],
  ['lost, and found', { send: lost, check: gives('found') }, { result: 'found', told: STORED }],
  ['lost, and not there', { send: fails({ status: 0 }), check: gives() }, { error: NOT_STORED }],
  ['lost, and so is the check', { send: lost, check: lost }, { error: IN_DOUBT }],
  ['lost, with nothing to check by', { send: lost }, { error: IN_DOUBT }],
  [
    'refused as the repeat of one that is stored',
    { send: refused, check: gives('found'), checksRefusal: true },
    { result: 'found', told: STORED }
  ],
  ['refused, and not there', { send: refused, check: gives(), checksRefusal: true }, { error: 'The cart is empty' }]
])('a call that is %s is sent once and tells the truth', async (_case, write, expected) => {
  const services = createTestServices()
  const send = vi.fn(write.send)
  // Folds both endings into one object: a refusal rejects with a plain string, a `LostAnswer`
  // carries its text in `message`.
  const outcome = await writeOnce(services, { ...write, what: 'The sale', send }).then(
    result => ({ result }),
    (error: Error | string) => ({ error: typeof error === 'string' ? error : error.message })
  )
  // `toEqual` ignores undefined properties, so a row without `told` passes only when no popup
  // opened.
  expect({ ...outcome, told: services.popups.open[0]?.text }).toEqual(expected)
  expect(send).toHaveBeenCalledOnce()
})

it.each(['offsiteView', 'cloudOnlineView'] as const)('leaves no doubt in the %s, where nothing is sent', async view => {
  const services = createTestServices()
  services.appState[view] = true
  // Had the call been sent, its loss without a `check` would have become a `LostAnswer`; `toBe`
  // proves that the bare `NO_ANSWER` came through.
  await expect(writeOnce(services, { what: 'The sale', send: lost })).rejects.toBe(NO_ANSWER)
})

it('leaves no doubt while the store server is known to be out of reach', async () => {
  const services = createTestServices()
  services.appState.isTendrikServerAvailable = false
  // Asked only because the flag above is exactly false; both together stop the call.
  vi.spyOn(services.storeLink, 'isOutOfReach').mockResolvedValue(true)
  const send = vi.fn(lost)
  await expect(writeOnce(services, { what: 'The sale', send })).rejects.toBe(NO_ANSWER)
  expect(send).not.toHaveBeenCalled()
})

it('lets a receipt open first, so that the message lies above it', async () => {
  const services = createTestServices()
  const onStored = (found: string) => services.popups.tell('Receipt', found)
  await writeOnce(services, { what: 'The sale', send: lost, check: gives('found'), onStored })
  expect(services.popups.open.map(({ text }) => text)).toEqual(['found', STORED])
})

it('waits for a record to reach the device, and never takes its absence for "not stored"', async () => {
  vi.useFakeTimers()
  const record = ref<string>()
  const arrival = arrivalOf(() => record.value)
  // Set after the first look found nothing, so only the watcher can deliver it.
  record.value = 'Anna'
  expect(await arrival).toBe('Anna')

  const write = writeOnce(createTestServices(), {
    what: 'The sale',
    send: lost,
    check: () => arrivalOf(() => undefined)
  })
  // The expectation attaches its handler before the clock moves, and 3000 ms is just the default
  // patience.
  await Promise.all([expect(write).rejects.toThrow(IN_DOUBT), vi.advanceTimersByTimeAsync(3000)])
})
