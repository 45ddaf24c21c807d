/** The kit of the server screen: the typed address, and the views of shops that don't answer. */
import type { Services } from '../../core/services'
import type { CommonUtils, CommonValidationKit } from '../../common/screenKit'
import type { RememberedServer } from '../serverRecords'
import type { ShopChoice } from './shopChoice'
import { installManualAddress, type ManualAddressKit } from './manualAddress'

export interface ServerScreenKit extends CommonValidationKit, ManualAddressKit {
  selectOffSiteTendrikServer(entry: RememberedServer): void
  /** The screen's own: chooses a server that answers. */
  selectThisTendrikServer(server: ShopChoice): void
}

export function tendrikServersCommonFunctions(screen: ServerScreenKit, services: Services): void {
  const { commonControllerValidationSvc, serverScreenSvc } = services
  const commonUtils = {} as CommonUtils
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen, commonUtils)
  installManualAddress(screen, commonUtils, services)
  screen.selectOffSiteTendrikServer = entry => serverScreenSvc.processOffSiteAccess(entry)
}
