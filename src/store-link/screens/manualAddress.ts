/**
 * A store server whose address somebody types: one on another network, or behind forwarded
 * ports, where its database may have an address of its own.
 */
import type { Services } from '../../core/services'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonUtils, CommonValidationKit } from '../../common/screenKit'
import { identityPing } from '../tendrikServerSvc/identityPing'
import { isIPv4Address } from '../tendrikServerSvc/chosenServer'
import type { ShopChoice } from './shopChoice'
import { parseAddress } from './parseAddress'

export interface ManualAddressKit {
  /** The form's texts. */
  manualTendrikIpDetails: { serverIp: string; couchIp: string }
  modalManualIP?: ModalView
  /** Fills the form with what was accepted last. */
  prepareManualIpInput(): Promise<void>
  createInputIpModalInstance(): Promise<void>
  /** Chooses the server at the address, if one of ours answers there. The database's address may be empty. */
  sendIP(serverText: string, couchText: string): Promise<void>
}

declare module '../../core/appState' {
  interface AppState {
    /** @unused The shop was reached by a typed address. */
    cloudConnection?: boolean
  }
}

interface Screen extends ManualAddressKit, CommonValidationKit {
  selectThisTendrikServer(server: ShopChoice): void
}

const FORMAT_TEXT = 'Input format should be :  00.00.00.00:0000'
const OTHER_VERSION_TEXT = 'Update Your Desktop App to Latest Version'

/** A page of one of them can't work with the other. */
const KINDS: Record<string, string> = { retail: 'A shop', restaurant: 'A restaurant' }

export function installManualAddress(screen: Screen, utils: CommonUtils, services: Services): void {
  const { appState, configDataSvc, loadingOverlay, tendrikPouchSvc, tendrikServerSvc } = services

  /** Phones reach their server by its number only. */
  function serverAddress(text: string): string | undefined {
    const address = parseAddress(text)
    return isIPv4Address(address?.split(':')[0]) || !configDataSvc.isAppRunOnMobileDevice() ? address : undefined
  }

  async function isOurs(address: string): Promise<boolean | 'no answer'> {
    loadingOverlay.show()
    const isBrand = await tendrikServerSvc.verifyBrand4ManualIP(address)
    loadingOverlay.hide()
    return isBrand
  }

  screen.manualTendrikIpDetails = { serverIp: '', couchIp: '' }

  screen.prepareManualIpInput = async () => {
    const { ip = '', couchIp = '' } = await tendrikPouchSvc.getCloudIp()
    screen.manualTendrikIpDetails = { serverIp: ip, couchIp }
  }

  screen.createInputIpModalInstance = async () => {
    screen.modalManualIP = await utils.createModalInstance(
      'tendrikServer/manualIPEntry',
      'ServerSelectCntrlr',
      screen,
      screen.modalManualIP
    )
  }

  screen.sendIP = async (serverText, couchText) => {
    const server = serverAddress(serverText)
    const couch = couchText && parseAddress(couchText)
    if (!server || couch === undefined) return screen.handleError(FORMAT_TEXT)
    const answer = await isOurs(server)
    if (answer !== true) {
      const reason = answer ? `\nNo server answers at ${server}. Please check the address.` : ''
      return screen.showUpdateMsgPopUp(OTHER_VERSION_TEXT + reason, 'Update Desktop App', () => {})
    }
    const { appType = '' } = await identityPing(services, `http://${server}`).catch(() => ({ appType: '' }))
    if (KINDS[appType] && KINDS[appState.appType ?? ''] && appType !== appState.appType)
      return screen.showErrorPopUp(`${KINDS[appType]} answers at ${server}. Open it at its own address in the browser.`)
    screen.modalManualIP?.remove()
    await choose(screen, services, server, couch)
  }
}

async function choose(screen: Screen, services: Services, server: string, couch: string): Promise<void> {
  const { APPCONFIG, appState, loggerSvc, tendrikPouchSvc } = services
  const [serverIp, port] = server.split(':')
  appState.cloudConnection = true
  APPCONFIG.server = serverIp
  // Before the choice, since its replicas look there for the database's address. The choice
  // stands even when this device can't remember what was typed.
  await tendrikPouchSvc.saveCloudIp(server, couch).catch(loggerSvc.error)
  screen.selectThisTendrikServer({ serverIp, port })
}

/** Port on which a store server of the app type answers; some types have none. */
export function updatePortNumber({ APPCONFIG, appState }: Services): number | undefined {
  const ports: Record<string, number> = { ...APPCONFIG.PORT, pharmacy: 3004 }
  return ports[appState.appType ?? '']
}

/**
 * Gives each named field the value at the same position. Lists that don't pair up change nothing. Nothing calls it:
 * a typed address is kept by `tendrikPouchSvc.saveCloudIp`.
 */
export function updateCloudInfo<Info extends object>(
  { loggerSvc }: Services,
  record: Info,
  keys: (keyof Info)[],
  values: Info[keyof Info][]
): Info | undefined {
  if (keys.length === 0 || keys.length !== values.length)
    return void loggerSvc.error('keys and values are not of same length')
  for (const [position, key] of keys.entries()) record[key] = values[position]
  return record
}
