/** The few calls of the Drive API (version 3) that pictures need, and OAuth 2.0 for installed applications. */
import type { Services } from '../../core/services'
import type { HttpFailure } from '../../platform/httpClient'

/**
 * These addresses are a service of their own, so the tests can put those of a fake Drive in their
 * place.
 */
export interface DriveAddresses {
  consent: string
  token: string
  files: string
  upload: string
}

export function driveAddresses(_services: Services): DriveAddresses {
  return {
    consent: 'https://accounts.google.com/o/oauth2/v2/auth',
    token: 'https://oauth2.googleapis.com/token',
    files: 'https://www.googleapis.com/drive/v3/files',
    upload: 'https://www.googleapis.com/upload/drive/v3/files'
  }
}

/** What the credential file has under "installed". */
export interface OAuthClient {
  client_id: string
  client_secret: string
  /**
   * The first entry goes into the consent address and again into the exchange of the code. OAuth
   * wants the two to be the same, so both places must read the same entry.
   */
  redirect_uris: string[]
}

export interface OAuthToken {
  access_token: string
  /**
   * Without it an expired access token cannot be renewed, and the call that met the expiry fails.
   */
  refresh_token?: string
}

export interface DriveClient {
  /** These two give the new file's id. */
  createFolder(name: string): Promise<string>
  upload(name: string, folderId: string, content: Uint8Array): Promise<string>
  download(fileId: string): Promise<Uint8Array>
  remove(fileId: string): Promise<unknown>
  share(fileId: string, permission: { type: string; role: string; emailAddress?: string }): Promise<unknown>
  permissions(fileId: string): Promise<unknown>
}

interface DriveRequest {
  method: 'GET' | 'POST' | 'DELETE'
  url: string
  params?: Record<string, string>
  data?: unknown
  headers?: Record<string, string>
  responseType?: 'arraybuffer'
}

const TOKEN_EXPIRED = 401

/**
 * The offline access type asks Google for a refresh token as well, on which the renewal in
 * `driveClient` depends. Scopes are joined with blanks, as OAuth wants them: `['a', 'b']` ends up
 * as `scope=a+b` in the query.
 */
export function consentAddress({ driveAddresses }: Services, client: OAuthClient, scopes: readonly string[]): string {
  const query = new URLSearchParams({
    access_type: 'offline',
    response_type: 'code',
    scope: scopes.join(' '),
    client_id: client.client_id,
    redirect_uri: client.redirect_uris[0]
  })
  return `${driveAddresses.consent}?${query.toString()}`
}

export const exchangeCode = (services: Services, client: OAuthClient, code: string): Promise<OAuthToken> =>
  askForToken(services, client, { grant_type: 'authorization_code', code, redirect_uri: client.redirect_uris[0] })

/**
 * Serves both grants, the code of a first authorisation and the later renewal. The client's id and
 * secret are spread last, so a grant cannot replace them.
 */
function askForToken(services: Services, { client_id, client_secret }: OAuthClient, grant: Record<string, string>) {
  const data = new URLSearchParams({ ...grant, client_id, client_secret })
  return send<OAuthToken>(services, { method: 'POST', url: services.driveAddresses.token, data })
}

/**
 * Carries the status and nothing of the request; `call` needs the status to tell an expired token
 * from other refusals.
 */
class DriveFailure extends Error {
  constructor(readonly status: number) {
    super(`Drive refused (HTTP status ${status})`)
  }
}

/** The HTTP client's own failure holds the request, and with it the token: it must not reach a log. */
async function send<Answer>({ httpClient }: Services, request: DriveRequest): Promise<Answer> {
  try {
    return (await httpClient.request<Answer>({ ...request, withCredentials: false })).data
  } catch (failure) {
    // Status 0 stands for a failure without a response, such as a lost connection. It differs from
    // 401, so it leads to no renewal.
    throw new DriveFailure((failure as HttpFailure).response?.status ?? 0)
  }
}

export function driveClient(services: Services, client: OAuthClient, token: OAuthToken): DriveClient {
  const { files, upload } = services.driveAddresses
  const fileAt = (fileId: string) => `${files}/${encodeURIComponent(fileId)}`
  // A renewed token replaces this variable only. The `token` object that the caller handed in
  // stays as it was, and so does whatever was stored from it.
  let { access_token } = token

  async function call<Answer>(request: DriveRequest): Promise<Answer> {
    // A function, not a value: the second attempt has to pick up the access token that was renewed
    // in between.
    const authorised = () => ({ ...request, headers: { ...request.headers, Authorization: `Bearer ${access_token}` } })
    try {
      return await send<Answer>(services, authorised())
    } catch (failure) {
      const { refresh_token } = token
      // Other refusals go straight to the caller, as does an expiry that cannot be cured for want
      // of a refresh token.
      if ((failure as DriveFailure).status !== TOKEN_EXPIRED || !refresh_token) throw failure
      access_token = (await askForToken(services, client, { grant_type: 'refresh_token', refresh_token })).access_token
      // The request is repeated once. If this attempt fails too, its failure goes to the caller,
      // so a token that is refused again cannot cause a loop.
      return send<Answer>(services, authorised())
    }
  }

  // Asks Drive to answer with the id alone. The request's own parameters are kept: an upload is
  // sent with `uploadType=multipart` and `fields=id`.
  const create = async (url: string, request: Partial<DriveRequest>) =>
    (await call<{ id: string }>({ ...request, method: 'POST', url, params: { ...request.params, fields: 'id' } })).id

  return {
    createFolder: name => create(files, { data: { name, mimeType: 'application/vnd.google-apps.folder' } }),
    async upload(name, folderId, content) {
      const body = await relatedParts({ name, parents: [folderId] }, content)
      return create(upload, { ...body, params: { uploadType: 'multipart' } })
    },
    // Without the `arraybuffer` response type the picture's bytes could be read as text and be
    // spoilt.
    async download(fileId) {
      const request = { url: fileAt(fileId), params: { alt: 'media' }, responseType: 'arraybuffer' } as const
      return new Uint8Array(await call<ArrayBuffer>({ ...request, method: 'GET' }))
    },
    remove: fileId => call({ method: 'DELETE', url: fileAt(fileId) }),
    share: (fileId, permission) =>
      call({ method: 'POST', url: `${fileAt(fileId)}/permissions`, data: { ...permission, value: 'default' } }),
    permissions: fileId => call({ method: 'GET', url: `${fileAt(fileId)}/permissions` })
  }
}

/**
 * Builds a multipart/related body by hand: the metadata as JSON first, then the picture, each
 * after a boundary line. Drive wants this order, and the line breaks must be CR LF.
 */
async function relatedParts(metadata: object, content: Uint8Array): Promise<Partial<DriveRequest>> {
  // Four random 32-bit numbers make it practically impossible for the boundary to turn up within
  // the picture's bytes.
  const boundary = `part-${crypto.getRandomValues(new Uint32Array(4)).join('')}`
  const body = new Blob([
    `--${boundary}\r\nContent-Type: application/json; charset=UTF-8\r\n\r\n${JSON.stringify(metadata)}\r\n`,
    `--${boundary}\r\nContent-Type: image/jpeg\r\n\r\n`,
    new Uint8Array(content),
    `\r\n--${boundary}--`
  ])
  return { data: await body.arrayBuffer(), headers: { 'Content-Type': `multipart/related; boundary=${boundary}` } }
}
