/**
 * The link to the chosen store server, and the middle of the road from a tap on a shop to the
 * filled lists. Application events lead along it:
 *
 *   onTendrikServerSelect   The tap, in screens/ServerSelectCntrlr. tendrikServerSvc/chosenServer
 *                           completes and checks the choice.
 *   tendrikServerInitDone   A new link. What there was of an earlier one ends, the push socket
 *                           opens, and the server's core data is read.
 *   initPouchSvc            The core data tells where the shop's databases are:
 *                           databases/tendrikPouchSvc/replicaSet opens the device's copies.
 *   pouchSvcInitDone        They are open and fill themselves. The login screen opens.
 *   employeeLogginSuccess   Somebody has logged in. login/startAfterLogin makes the data services,
 *                           and databases/pouchPreChangesHelper brings them every document.
 *
 * Servers answer late, and users change their minds: each link has its own record, and an
 * answer to an earlier one counts for nothing.
 */
import type { Services } from '../core/services'
import { wait } from '../core/wait'
import { endForgottenSession } from '../common/restClient'
import { clearSession } from '../common/sessionState'
import { readCoreData } from './coreData'
import type { DatabaseSetName } from './linkState'
import { checkPageAge } from './pageAge'
import type { CoreData, TendrikServerDetails } from './serverRecords'
import { hasAnswer, PATIENCE_IN_DOUBT_MS } from './timestampMarker/watchForSilence'
import { identityPing } from './tendrikServerSvc/identityPing'

export interface StoreLink {
  /** The chosen server, also while it is out of reach; nothing before a choice and in views without it. */
  readonly server: TendrikServerDetails | undefined
  /** Aborted when the link ends: another choice, also of the same server, makes a new one. */
  readonly life: AbortSignal | undefined
  /** Absent until the server has sent it. */
  readonly coreData: Required<CoreData> | undefined
  /** The store server carries a call out once, also when the browser repeats it. */
  readonly knowsCallKeys: boolean
  end(): void
  /**
   * After a silence another shop may answer at the same address: then a new link to it begins.
   * Rejects when nobody answers.
   */
  isSameServer(): Promise<boolean>
  /** The last call got no answer, and neither does a ping now: what would be sent is surely not stored. */
  isOutOfReach(): Promise<boolean>
  /** Announces serverUnreachable in a minute, unless a link is made before. */
  reportOutage(): void
}

interface Link {
  number: number
  server: TendrikServerDetails
  coreData?: Required<CoreData>
  hasShownLogin: boolean
  /** Of the push socket. */
  hasConnected: boolean
  life: AbortController
}

const OUTAGE_NOTICE_MS = 60_000
/** In a private window some browsers begin to open a database and never end. */
const LONGEST_OPENING_MS = 10_000

export function storeLink(services: Services): StoreLink {
  const { APPCONFIG, appEvents, appLifetime, appState, loggerSvc } = services
  let link: Link | undefined
  let lastNumber = 0
  /** Shared by all replicas, which ask at the same time. */
  let serverCheck: Promise<boolean> | undefined
  let outageNotice: ReturnType<typeof setTimeout> | undefined

  appEvents.on('tendrikServerInitDone', open)
  appEvents.on('tendrikSocktServr_Connctd', goOn)
  appEvents.on('pouchSvcInitDone', enter)
  appLifetime.onStop(end)

  function open(server: TendrikServerDetails): void {
    end()
    link = { number: ++lastNumber, server, hasShownLogin: false, hasConnected: false, life: new AbortController() }
    loggerSvc.info(`Link ${link.number} to ${server.tendrikServerUrl}`)
    // A session belongs to the server that gave it; the views of remembered shops restore an old one.
    clearSession(appState)
    appState.mappsessionid = undefined
    services.tendrikSocktServr.openStoreSocket(server.tendrikServerUrl)
    void load(link)
  }

  async function load(current: Link): Promise<void> {
    const { server, life } = current
    appState.serverLinkStep = 'connecting'
    try {
      const coreData = await readCoreData(services, server, life.signal)
      if (life.signal.aborted) return
      current.coreData = coreData
      const { serverConfig } = coreData.restApis
      APPCONFIG.serverSerialNumber = serverConfig.serverSerilaNumber
      appState.isTendrikServerAvailable = true
      appEvents.emit('initPouchSvc', serverConfig)
      setTimeout(() => life.signal.aborted || missDatabases(), LONGEST_OPENING_MS)
    } catch (error) {
      if (life.signal.aborted) return
      loggerSvc.error(`Link ${current.number} failed: ${String(error)}`)
      appState.serverLinkStep = 'failed'
      // "My Shops" still shows this server as one that answers, so all of them are checked again.
      appEvents.emit('checkIfRecentlyConntdSrvrsAreLive')
      reportOutage()
    }
  }

  function missDatabases(): void {
    if (appState.serverLinkStep === 'connecting') appState.serverLinkStep = 'noStorage'
  }

  /** A server that starts after its clients, or comes back to them, says so on the socket. */
  function goOn(): void {
    if (!link) return
    if (appState.serverLinkStep === 'failed') void load(link)
    else if (link.hasConnected) services.tendrikPouchSvc.resumeReplication()
    if (link.hasConnected) {
      void checkPageAge(services)
      void endForgottenSession(services)
    }
    link.hasConnected = true
  }

  async function checkServer(): Promise<boolean> {
    const current = link
    if (!current?.coreData) return true
    const { serverId } = await identityPing(services, current.server.tendrikServerUrl)
    if (link !== current) return false
    if (!serverId || serverId === current.coreData.restApis.serverConfig.serverSerilaNumber) return true
    loggerSvc.info(`Another shop answers at ${current.server.tendrikServerUrl}`)
    appEvents.emit('appLogOut')
    appEvents.emit('tendrikServerInitDone', current.server)
    return false
  }

  /** Comes again when the same databases are opened anew, for example after they were cleared. */
  function enter({ appName, serverSerilaNumber }: DatabaseSetName): void {
    const expected = link?.coreData?.restApis.serverConfig
    if (!link || expected?.serverSerilaNumber !== serverSerilaNumber || expected.appName !== appName) return
    appState.serverLinkStep = 'ready'
    cancelOutageNotice()
    if (!link.hasShownLogin) showLogin(services)
    link.hasShownLogin = true
    appEvents.emit('syncToNewPouchDB', link.server)
  }

  function end(): void {
    link?.life.abort()
    link = undefined
    appState.serverLinkStep = undefined
    cancelOutageNotice()
    services.tendrikSocktServr.closeStoreSocket()
  }

  function reportOutage(): void {
    outageNotice ??= setTimeout(() => {
      outageNotice = undefined
      appEvents.emit('serverUnreachable')
    }, OUTAGE_NOTICE_MS)
  }

  function cancelOutageNotice(): void {
    clearTimeout(outageNotice)
    outageNotice = undefined
  }

  const isSameServer = () => (serverCheck ??= checkServer().finally(() => (serverCheck = undefined)))

  return {
    get server() {
      return link?.server
    },
    get life() {
      return link?.life.signal
    },
    get coreData() {
      return link?.coreData
    },
    get knowsCallKeys() {
      return Boolean(link?.coreData?.restApis.serverConfig.knowsCallKeys)
    },
    end,
    isSameServer,
    async isOutOfReach() {
      if (appState.isTendrikServerAvailable !== false) return false
      const isSilent = isSameServer().then(
        () => false,
        failure => !hasAnswer(failure)
      )
      return Promise.race([isSilent, wait(PATIENCE_IN_DOUBT_MS).then(() => true)])
    },
    reportOutage
  }
}

/** Once a link, so nobody is taken from their work when the socket or the databases come back. */
function showLogin({ appEvents, configDataSvc, navHandler }: Services): void {
  if (configDataSvc.isDemoApp()) appEvents.emit('onAppSelectDone')
  else navHandler.setRootAndGo('app.login')
}
