/*
 * Runs the export service with a mocked `saveText`, so the tests look at the names and texts
 * handed over and no file is written. The services are shared: an environment or client type set
 * in one test stays for the later ones, as the hooks renew only the clock and the mock.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'

const saveText = vi.fn<(name: string, text: string) => Promise<void>>(async () => {})
const { APPCONFIG, appState, exportImportDataSvc, popups, toast } = createTestServices({ fileSaver: { saveText } })

// Only `Date` is faked, since `vi.waitFor` needs timers that run. Months count from 0, so this is
// 5 March, 21:07 local time.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 5, 21, 7), toFake: ['Date'] }))
afterEach(() => {
  vi.useRealTimers()
  // Clears the recorded calls, so that `mock.calls[0]` belongs to the test that reads it.
  saveText.mockReset()
})

it.each([
  ['mobileDevice', 'Exported_Items_20240305210700.csv'],
  ['electron', 'Exported_Items_5-3-2024_9:07 pm.csv']
] as const)('saves rows as CSV on %s', (runEnvironment, name) => {
  Object.assign(APPCONFIG, { runEnvironment })
  const rows = [
    { name: 'Tea, "green"', price: 0 },
    { name: 'Salt', price: 12.5 }
  ]
  exportImportDataSvc.JSONToCSVConvertor(rows, 'Exported_Items', true)
  expect(saveText).toHaveBeenCalledWith(name, 'name,price\r\n"Tea, ""green""","0"\r\n"Salt","12.5"\r\n')
})

it('a phone says that the file is there', async () => {
  Object.assign(APPCONFIG, { runEnvironment: 'mobileDevice' })
  appState.clientType = 'MobileApp'
  exportImportDataSvc.JSONToCSVConvertor([], 'Names', true)
  // The export returns before the file is saved, and the toast follows the saving, so it has to be
  // waited for.
  await vi.waitFor(() => expect(toast.text).toBe('Report saved, open file manager'))
})

it('leaves fields out, and lets no text run as a formula', () => {
  // A sign before a plain number is harmless, so "-2.5" stays as it is as text and as number;
  // "-2+3" would be calculated and gets an apostrophe.
  const rows = ['=1+1', '@SUM(A1)', '-2+3', '-2.5', -2.5].map(name => ({ id: 1, name }))
  exportImportDataSvc.JSONToCSVConvertor(rows, 'Names', true, ['id'])
  expect(saveText.mock.calls[0][1]).toBe(`name\r\n"'=1+1"\r\n"'@SUM(A1)"\r\n"'-2+3"\r\n"-2.5"\r\n"-2.5"\r\n`)
})

it('tells when a file could not be saved', async () => {
  saveText.mockRejectedValueOnce(new Error('disk full'))
  exportImportDataSvc.saveLogs(['Row 3: no name', 'Row 9: no price'], 'Import Error Logs')
  expect(saveText).toHaveBeenCalledWith('Import Error Logs.txt', '\n\nRow 3: no name\n\nRow 9: no price')
  await vi.waitFor(() => expect(popups.open[0]?.text).toBe('Import Error Logs.txt could not be saved: disk full'))
})
