/** Being let into the shop's Drive: by the stored token, or by the code that its owner fetches in the browser. */
import type { Services } from '../../core/services'
import type { ModalView } from '../../common/overlays/modalViews'
import type { PopupText } from '../../common/overlays/popups'
import {
  consentAddress,
  driveClient,
  exchangeCode,
  type DriveClient,
  type OAuthClient,
  type OAuthToken
} from './driveClient'

export interface AccessFiles {
  credentialFile: string
  tokenFile: string
}

export interface DriveAccess {
  /** Absent until authorised. */
  readonly driveInstance: DriveClient | undefined
  /** Ends when there is a client or the user has been asked for a code. */
  authorise(): Promise<void>
  /** Ends when the user has given a good code or has given up. */
  codeAsked(): Promise<void>
  /** False when the code was refused: the window stays open for another. */
  saveGoogleAuthToken(code: string): Promise<boolean>
  closeGoogleAuthPopUp(): void
}

export function showDrivePopup({ popups }: Services, title: string, text?: PopupText): void {
  void popups.show({ title, text, buttons: [{ text: 'Okay' }] })
}

export function driveAccess(
  services: Services,
  { credentialFile, tokenFile }: AccessFiles,
  scopes: readonly string[],
  onAuthorised: (drive: DriveClient) => Promise<void>
): DriveAccess {
  const { appState, desktopShell, loadingOverlay, loggerSvc, modalViews } = services
  let driveInstance: DriveClient | undefined
  let question: { client: OAuthClient; window: ModalView; ended: Promise<void>; end(): void } | undefined

  // What fails to parse is not logged: the error would quote the secret.
  const readJson = <Content>(path: string) =>
    desktopShell
      .readTextFile(path)
      .then(text => JSON.parse(text) as Content | null)
      .catch(() => null)

  async function enter(client: OAuthClient, token: OAuthToken): Promise<void> {
    if (!token.access_token && !token.refresh_token) {
      loggerSvc.error('drive auth error')
      return showDrivePopup(services, 'Google Drive Error', [{ bold: 'You Need to Authorise Google Drive Again.' }])
    }
    driveInstance = driveClient(services, client, token)
    await onAuthorised(driveInstance)
  }

  async function askForCode(client: OAuthClient): Promise<void> {
    let end = () => {}
    const ended = new Promise<void>(resolve => (end = resolve))
    question = { client, window: modalViews.create('Items/googleAuthCodeAsk', appState), ended, end }
    question.window.show()
    await desktopShell.openWithDefaultProgram(consentAddress(services, client, scopes))
  }

  const access: DriveAccess = {
    get driveInstance() {
      return driveInstance
    },
    async authorise() {
      const client = (await readJson<{ installed?: OAuthClient }>(credentialFile))?.installed
      if (!client) {
        loggerSvc.error(`Error loading client secret file: ${credentialFile}`)
        const bold = "API Credential File is not available\nImage Upload won't work"
        return showDrivePopup(services, 'Google Drive Error', [{ bold }])
      }
      const token = await readJson<OAuthToken>(tokenFile)
      if (token) await enter(client, token)
      else if (!question) await askForCode(client)
    },
    codeAsked: async () => question?.ended,
    async saveGoogleAuthToken(code) {
      if (!question) return false
      const { client, window } = question
      const token = await loadingOverlay
        .during('Signing in...', () => exchangeCode(services, client, code))
        .catch((error: Error) => loggerSvc.error(`Error retrieving access token: ${error.message}`))
      if (!token) return false
      await desktopShell.writeFile(tokenFile, JSON.stringify(token), { isPrivate: true }).then(
        () => loggerSvc.info(`Token stored to ${tokenFile}`),
        error => loggerSvc.error(error)
      )
      window.remove()
      await enter(client, token)
      access.closeGoogleAuthPopUp()
      return true
    },
    closeGoogleAuthPopUp() {
      question?.window.remove()
      question?.end()
      question = undefined
    }
  }
  return access
}
