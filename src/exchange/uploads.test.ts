import { readFileSync } from 'node:fs'
import { basename } from 'node:path'
import { io } from 'socket.io-client'
import { expect, it, onTestFinished, vi } from 'vitest'
import { folderShell } from '../../test/harness/folderShell'
import { serverForTests, signedInDevice } from '../../test/harness/openScreen'
import { createTestServices } from '../../test/harness/testServices'

const shop = serverForTests()

it('imports the rows that fit, names the others, and asks for the welcome on the first row only', async () => {
  const { answer, caughtUp, services } = await signedInDevice({ shop })
  const sent = vi.spyOn(services.httpClient, 'request')
  const text = 'first_name,phone_number\nZoya,0801\nshort\n,0802\nZubin,0803\n'
  const result = await services.exportImportDataSvc.uploadFile(text, 'customers/importCustomerRestApi', {
    sendWelSMS: true
  })
  expect(result).toEqual([
    ['Row 2: Please enter the name of the customer.'],
    ['Row 1: Zoya was created.', 'Row 3: Zubin was created.']
  ])
  expect(JSON.stringify(sent.mock.lastCall?.[0].data).split('"sendWelSMS":true')).toEqual([
    '{"data":[{"first_name":"Zoya","phone_number":"0801",',
    expect.stringContaining('Zubin')
  ])
  expect(await answer('Close')).toMatch(/not imported: 3\.$/)
  await caughtUp()
  expect(services.customerDataSvc.getAllCustomers().at(-1)).toMatchObject({ first_name: 'Zubin', phone_number: '0803' })
})

it.each([
  ['', ['']],
  ['a'.repeat(65_536), ['a'.repeat(65_536)]],
  [`${'a'.repeat(65_535)}₹`, ['a'.repeat(65_535), '₹']]
])('reads a file in slices and keeps characters whole (%#)', async (text, slices) => {
  const read: string[] = []
  await createTestServices().exportImportDataSvc.parseFile(new Blob([text]), slice => read.push(slice))
  expect(read).toEqual(slices)
})

it('turns files into base64 and back, in the desktop shell only', async () => {
  expect(createTestServices().fileUtilsSvc).toEqual({})
  const { desktopShell } = folderShell()
  const { decodeFromBase64, encodeToBase64 } = createTestServices({ desktopShell }).fileUtilsSvc
  const bytes = Uint8Array.from({ length: 70_000 }, (_, index) => index)
  await desktopShell.writeFile('picture', bytes)
  expect(decodeFromBase64!(await encodeToBase64!('picture'))).toEqual(bytes)
})

it('exports for the accounts program and tells this device; its imports are refused', async () => {
  const { server, services } = await signedInDevice({ shop })
  const { tallyServerApis } = services
  const socket = io(server.url)
  onTestFinished(() => void socket.close())
  const done = new Promise<{ clientId: string; path: string }>(resolve => socket.on('tallyExportDone', resolve))
  await vi.waitUntil(() => socket.connected)
  const sent = vi.spyOn(services.httpClient, 'request')
  await tallyServerApis.exportFromQuorvane({})
  expect(sent.mock.lastCall?.[0].data).toEqual({ method: 'POST', params: { clientId: services.APPCONFIG.clientId } })
  const [file] = (await tallyServerApis.getAllTallyDownloads()).data
  const { clientId, path } = await done
  expect([clientId, basename(path)]).toEqual([services.APPCONFIG.clientId, file])
  expect(readFileSync(path, 'utf8')).toMatch(/<SALES>\n<SALE><NUMBER>\w+</)

  await expect(tallyServerApis.importItemFromTally({ xml: '<a/>' })).rejects.toMatchObject({ status: 501 })
  expect(sent.mock.lastCall?.[0].data).toEqual({
    method: 'POST',
    headers: { 'Content-Type': 'text/xml' },
    params: { xml: '<a/>' }
  })
})
