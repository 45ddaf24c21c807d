/**
 * A store server whose address somebody types: one on another network, or behind forwarded
 * ports, where its database may have an address of its own.
 */
import type { Services } from '../../app/services'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonUtils, CommonValidationKit } from '../../common/screenKit'
import { ACCESS_TYPE } from '../serverRecords'
import type { ChosenServer } from './chosenServer'
import { typedAddress } from './typedAddress'

export interface ManualAddressKit {
  /** The form's texts. */
  manualTendrikIpDetails: { serverIp: string; couchIp: string }
  modalManualIP?: ModalView
  /** Fills the form with what was accepted last. */
  prepareManualIpInput(): Promise<void>
  createInputIpModalInstance(): Promise<void>
  /** Chooses the server at the address, if one of ours answers there. */
  sendIP(serverText: string, couchText: string): Promise<void>
}

declare module '../../app/appState' {
  interface AppState {
    /** The shop was reached by a typed address: the sales screens don't take this for a terminal. */
    cloudConnection?: boolean
  }
}

interface Screen extends ManualAddressKit, CommonValidationKit {
  selectThisTendrikServer(server: ChosenServer): void
}

const FORMAT_TEXT = 'Input format should be :  00.00.00.00:0000'
const OTHER_VERSION_TEXT = 'Update Your Desktop App to Latest Version'

export function installManualAddress(screen: Screen, utils: CommonUtils, services: Services): void {
  const { APPCONFIG, appState, loadingOverlay, loggerSvc, tendrikPouchSvc, tendrikServerSvc } = services

  /** The choice stands even when this device can't remember what was typed. */
  async function remember(serverText: string, couchText: string): Promise<void> {
    try {
      await tendrikPouchSvc.saveCloudIp(serverText, couchText)
    } catch (error) {
      loggerSvc.error(error)
    }
  }

  screen.manualTendrikIpDetails = { serverIp: '', couchIp: '' }

  screen.prepareManualIpInput = async () => {
    const { ip = '', couchIp = '' } = await tendrikPouchSvc.getCloudIp()
    screen.manualTendrikIpDetails = { serverIp: ip, couchIp }
  }

  screen.createInputIpModalInstance = async () => {
    screen.modalManualIP = await utils.createModalInstance('tendrikServer/manualIPEntry', 'ServerSelectCntrlr', screen, screen.modalManualIP)
  }

  screen.sendIP = async (serverText, couchText) => {
    const server = typedAddress(serverText)
    if (!server || (couchText && !typedAddress(couchText))) return screen.handleError(FORMAT_TEXT)

    loadingOverlay.show()
    const isOurs = await tendrikServerSvc.verifyBrand4ManualIP(serverText)
    loadingOverlay.hide()
    if (!isOurs) return screen.showUpdateMsgPopUp(OTHER_VERSION_TEXT, 'Update Desktop App', () => {})

    appState.cloudConnection = true
    APPCONFIG.server = server.host
    screen.modalManualIP?.remove()
    // Before the choice: the new link looks there for the database's address.
    await remember(serverText, couchText)
    screen.selectThisTendrikServer({ serverIp: server.host, port: server.port, connectionType: ACCESS_TYPE.ONSITE })
  }
}

/** Port on which a store server of the app type answers; some types have none. */
export function updatePortNumber({ APPCONFIG, appState }: Services): number | undefined {
  const ports: Record<string, number> = { ...APPCONFIG.PORT, pharmacy: 3004 }
  return ports[appState.appType ?? '']
}
