/*
 * Logs through the services into a folder held in memory and reads back what each file holds. Most
 * cases build a phone whose readiness the test controls, log before or after its start, let the
 * pending writes finish and compare the lines of one kind. The clock is faked because its stamps
 * make up both the file names and the line prefixes. The desktop case looks at the calls to the
 * shell's logger instead.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { memoryLogFolder, type MemoryLogFolder } from '../../../test/harness/memoryLogFolder'
import { createTestServices } from '../../../test/harness/testServices'
import { createServices } from '../../app/services'
import { MAX_LOG_FILES } from './cleanUpLogFiles'
import { MAX_FILE_BYTES, MAX_WAITING_LINES } from './logFileWriter'

/**
 * Months count from 0, so this is 5 March 2024, 14:07:09, and the stamp reads 20240305140709.
 */
const START = new Date(2024, 2, 5, 14, 7, 9)

beforeEach(() => {
  vi.useFakeTimers({ now: START })
  // Failed writes, dropped lines and the names of the files found are reported through these
  // three, which would clutter the test output.
  for (const method of ['error', 'warn', 'debug'] as const) vi.spyOn(console, method).mockReturnValue()
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/** A phone that becomes ready when the test says so. */
function phone(logFolder: MemoryLogFolder) {
  // A promise runs its executor at once, so the real resolve has replaced this empty function
  // before `start` can be called.
  let becomeReady = (): void => {}
  const ready = new Promise<void>(resolve => (becomeReady = resolve))
  const phoneDevice = { ...createServices().phoneDevice, whenReady: () => ready }
  const { loggerSvc, exceptionHandler } = createTestServices({ logFolder, phoneDevice })
  return {
    loggerSvc,
    exceptionHandler,
    start: async () => {
      becomeReady()
      await written()
    }
  }
}

/**
 * Moves the clock by nothing but gives pending promises their turn, and the writes consist of
 * those.
 */
const written = () => vi.advanceTimersByTimeAsync(0)

/** The lines of a kind without their stamps, greetings left out. */
function linesOf(folder: MemoryLogFolder, kind: string): string[] {
  const text = [...folder.files].filter(([name]) => name.startsWith(`tk_${kind}_`)).map(([, content]) => content)
  // Every line ends with a newline, so the split leaves an empty last piece to cut off.
  const lines = text.join('').split('\n').slice(0, -1)
  // The logger's own start lines are filtered by their text, so a test message containing "hello"
  // or "LogFiles" would vanish here too.
  return lines
    .map(line => line.replace(/^<\d{14}>:/, ''))
    .filter(line => !line.includes('hello') && !line.includes('LogFiles'))
}

describe('the log files of a phone', () => {
  it('hold what was logged before the device was ready, with the time of logging', async () => {
    const folder = memoryLogFolder()
    const { loggerSvc, start } = phone(folder)
    loggerSvc.silly({ early: true })
    // The file opens 51 seconds after the message was logged: its name shows 14:08:00, the line
    // still 14:07:09.
    vi.setSystemTime(new Date(2024, 2, 5, 14, 8, 0))
    await start()
    expect(folder.files.get('tk_others_20240305140800.log')).toBe('<20240305140709>:{"early":true}\n')
  })

  // Only info and error take a message apart into names and values, one line each. At warn level
  // an error goes straight to JSON, which leaves "{}". An empty list still has its hidden
  // `length`, while an empty record has nothing hidden and stays whole.
  it.each([
    [
      'an error at error level',
      'error',
      'error',
      new TypeError('lost'),
      ['"stack"', expect.stringContaining('TypeError: lost'), '"message"', '"lost"']
    ],
    ['an error at warn level', 'warn', 'others', new Error('lost'), ['{}']],
    ['an empty list', 'info', 'info', [], ['"length"', '0']],
    ['an empty record', 'info', 'info', {}, ['{}']],
    ['nothing', 'error', 'error', undefined, ['undefined']]
  ] as const)('write %s', async (_what, level, kind, message, lines) => {
    const folder = memoryLogFolder()
    const { loggerSvc, start } = phone(folder)
    await start()
    loggerSvc[level](message)
    await written()
    expect(linesOf(folder, kind)).toEqual(lines)
  })

  it('take a message that refers to itself without disturbing its caller', async () => {
    const folder = memoryLogFolder()
    const { loggerSvc, start } = phone(folder)
    const endless: { self?: unknown } = {}
    endless.self = endless
    await start()
    loggerSvc.error(endless)
    await written()
    // JSON.stringify throws on the cycle, and the text of that error, which speaks of a circular
    // structure, is logged in place of the message.
    expect(linesOf(folder, 'error')).toEqual([expect.stringContaining('circular')])
  })

  it('drop all waiting lines of a kind when too many wait, and only of that kind', async () => {
    const folder = memoryLogFolder()
    const { loggerSvc, start } = phone(folder)
    loggerSvc.info('kept')
    // These 500 lines just fit. The next makes 501 and empties the queue, itself included, so only
    // "afterwards" is left. Infos wait in a queue of their own.
    for (let line = 0; line < MAX_WAITING_LINES; line++) loggerSvc.debug('flood')
    loggerSvc.debug('one too many')
    loggerSvc.debug('afterwards')
    await start()
    expect(linesOf(folder, 'others')).toEqual(['"afterwards"'])
    expect(linesOf(folder, 'info')).toEqual(['"kept"'])
  })

  it('go on in a new file once one is full, losing and splitting no line', async () => {
    const folder = memoryLogFolder()
    const { loggerSvc, start } = phone(folder)
    await start()
    // The sign takes 3 bytes in UTF-8: 349525 of them make 1048575 bytes, and the stamp, quotes
    // and newline push the file over its 1048576. Counted in characters, it would seem only a
    // third full.
    loggerSvc.warn('€'.repeat(MAX_FILE_BYTES / 3))
    loggerSvc.warn('second')
    // The first write is still under way, so the second line waits. Its new file is named after
    // the later time, but the line keeps the stamp of its logging.
    vi.setSystemTime(new Date(2024, 2, 5, 15, 0, 0))
    await written()
    const files = [...folder.files.keys()].filter(name => name.includes('others'))
    expect(files).toEqual(['tk_others_20240305140709.log', 'tk_others_20240305150000.log'])
    expect(folder.files.get(files[1])).toBe('<20240305140709>:"second"\n')
  })

  it('go on after a failed write', async () => {
    const folder = memoryLogFolder()
    const { loggerSvc, start } = phone(folder)
    await start()
    // Only the next append fails. Its line has already left the queue and is not tried again; the
    // writer must still be free for the one after it.
    vi.spyOn(folder, 'append').mockRejectedValueOnce(new Error('disk full'))
    loggerSvc.warn('lost')
    await written()
    loggerSvc.warn('written')
    await written()
    expect(linesOf(folder, 'others')).toEqual(['"written"'])
  })

  // Up to 125 files all stay. Above that half of them go, rounded up: 126 / 2 = 63, and 127 / 2 =
  // 63.5 gives 64.
  it.each([
    [MAX_LOG_FILES, 0],
    [MAX_LOG_FILES + 1, 63],
    [MAX_LOG_FILES + 2, 64]
  ])('are cleaned up at the start: of %i the oldest %i go', async (count, deleted) => {
    // The sum keeps the 14 digits that the pattern for own files demands. The other program's file
    // doesn't match it and must survive.
    const own = Array.from({ length: count }, (_, day) => `tk_info_${20240000000000 + day}.log`)
    const folder = memoryLogFolder(['otherProgram.log', ...own])
    await phone(folder).start()
    // The last three are the files that this start opened, one for each kind.
    expect([...folder.files.keys()].slice(0, -3)).toEqual(['otherProgram.log', ...own.slice(deleted)])
  })

  it('hold what nobody caught, with its cause', async () => {
    const folder = memoryLogFolder()
    const { exceptionHandler, start } = phone(folder)
    await start()
    exceptionHandler('broken', 'render function')
    await written()
    expect(linesOf(folder, 'error')).toEqual(['"broken"', '"render function"'])
  })
})

it('on the desktop, the shell gets every level as text', () => {
  const log = vi.fn()
  const { APPCONFIG, desktopShell } = createServices()
  const services = createTestServices({
    APPCONFIG: { ...APPCONFIG, runEnvironment: 'electron' },
    desktopShell: { ...desktopShell, createLogger: () => ({ log }) }
  })
  services.loggerSvc.silly({ a: 1 })
  // An error is cut down to its stack and message, so the request settings attached to it,
  // password included, never reach the shell.
  services.loggerSvc.error(Object.assign(new Error('refused'), { config: { password: 'secret' } }))
  expect(log.mock.calls).toEqual([
    ['silly', '{"a":1}'],
    ['error', 'stack'],
    ['error', expect.stringContaining('refused')],
    ['error', 'message'],
    ['error', 'refused']
  ])
})
