/*
 * Sends a file to a real HTTP server on this machine and checks the raw form that arrives.
 * `uploadFileToUrl` gives no promise to wait for, so the test polls what the server has recorded.
 */
import { createServer } from 'node:http'
import { text } from 'node:stream/consumers'
import { expect, it, onTestFinished } from 'vitest'
import { listen, stop } from '../../store-server/listen'
import { createTestServices } from '../../test/harness/testServices'

it('posts the file as the one field of a form', async () => {
  let received = ''
  const receiver = createServer(async (request, response) => {
    received = `${request.headers['content-type']}\n${await text(request)}`
    response.end()
  })
  const port = await listen(receiver, '127.0.0.1')
  onTestFinished(() => stop(receiver))

  createTestServices().fileUpload.uploadFileToUrl(new File(['Tea,5'], 'items.csv'), `http://127.0.0.1:${port}/`)
  // Header and body were joined into one text; the `s` flag lets the pattern run across their line
  // breaks.
  await expect.poll(() => received).toMatch(/^multipart\/form-data.*name="file"; filename="items.csv".*Tea,5/s)
})
