/** As much of Google Drive and its token exchange as item pictures use, on loopback, for one test. */
import type { AddressInfo } from 'node:net'
import express from 'express'
import { onTestFinished } from 'vitest'
import type { DriveAddresses } from '../../src/items/pictures/driveClient'

export const GOOD_CODE = 'good-code'

interface DriveFile {
  name: string
  parents?: string[]
  content?: string
  permissions: object[]
}

export interface FakeDrive {
  driveAddresses: DriveAddresses
  files: Map<string, DriveFile>
  /** The access token that was handed out last is refused from now on. */
  expireToken(): void
}

export async function fakeDrive(): Promise<FakeDrive> {
  const files = new Map<string, DriveFile>()
  // Part of the one access token that is accepted. Raising it from 1 to 2 makes `access1` fail
  // with 401, while the next call to `/token` hands out `access2`.
  let generation = 1
  const add = (file: Omit<DriveFile, 'permissions'>) => {
    const id = `file${files.size + 1}`
    // The empty list comes after the spread, so permissions in a request's body are dropped; they
    // enter through their own route alone.
    files.set(id, { ...file, permissions: [] })
    return { id }
  }

  // Metadata and permissions come as JSON and the token request as a form. A multipart upload
  // stays raw text, which its route takes apart.
  const app = express().use(
    express.json(),
    express.urlencoded({ extended: false }),
    express.text({ type: 'multipart/*' })
  )
  // Stands before the token check below, since a caller has no access token yet. The right secret
  // with either the good code or the refresh token is enough; all else gets 400.
  app.post('/token', ({ body }, response) => {
    const { code, refresh_token, client_secret } = body as Record<string, string>
    if (client_secret !== 'secret' || (code !== GOOD_CODE && refresh_token !== 'refresh')) response.sendStatus(400)
    else response.json({ access_token: `access${generation}`, refresh_token: 'refresh' })
  })
  app.use((request, response, next) =>
    request.get('Authorization') === `Bearer access${generation}` ? next() : void response.sendStatus(401)
  )
  app.post('/files', ({ body }, response) => void response.json(add(body as DriveFile)))
  app.post('/upload', ({ body }, response) => {
    // A part's text runs from the blank line after its headers to the line break before the next
    // boundary. The first part is the metadata as JSON, the second the content, which may itself
    // have line breaks.
    const [metadata, content] = [...String(body).matchAll(/\r\n\r\n(.*?)\r\n--/gs)].map(([, part]) => part)
    response.json(add({ ...(JSON.parse(metadata) as DriveFile), content }))
  })
  app.get('/files/:id', ({ params }, response) => void response.send(files.get(params.id)?.content))
  app.delete('/files/:id', ({ params }, response) => void response.sendStatus(files.delete(params.id) ? 204 : 404))
  // An unknown id gets the same empty answer, but nothing is kept.
  app.post('/files/:id/permissions', ({ params, body }, response) => {
    files.get(params.id)?.permissions.push(body as object)
    response.json({})
  })
  app.get('/files/:id/permissions', ({ params }, response) => void response.json(files.get(params.id)?.permissions))

  const server = app.listen(0, '127.0.0.1')
  await new Promise(resolve => server.once('listening', resolve))
  // Connections that clients keep alive would otherwise hold the server open after the test.
  onTestFinished(() => void server.close().closeAllConnections())
  const at = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  return {
    driveAddresses: { consent: `${at}/consent`, token: `${at}/token`, files: `${at}/files`, upload: `${at}/upload` },
    files,
    expireToken: () => void generation++
  }
}
