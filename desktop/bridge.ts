/** The page's side of the shell: `globalThis.desktopShell`, whose members each make one call to the Node program. */
import type { DesktopShell, NetworkAddress, PageWindow } from '../src/platform/desktopShell'

export const BINDING = 'callDesktopShell'
export const CLOSE_REQUEST = 'desktopCloseRequest'

/** What the page needs without waiting. */
export interface MachineFacts {
  addresses: NetworkAddress[]
  storePort: number
}

interface BridgeSetup extends MachineFacts {
  clientAddress: string
  binding: string
  closeRequest: string
}

export function bridgeScript(clientAddress: string, facts: MachineFacts): string {
  const setup: BridgeSetup = { ...facts, clientAddress, binding: BINDING, closeRequest: CLOSE_REQUEST }
  // The TypeScript runner wraps functions in a helper of its own, which the page lacks.
  return `{ const __name = value => value; (${installBridge.toString()})(${JSON.stringify(setup)}) }`
}

/** Runs in the page, before its scripts: it can use nothing from outside itself. */
function installBridge({ addresses, binding, clientAddress, closeRequest, storePort }: BridgeSetup): void {
  if (window !== top || location.origin + location.pathname !== clientAddress) return

  const member =
    <Result>(name: string) =>
    (...values: unknown[]) =>
      (Reflect.get(globalThis, binding) as (...call: unknown[]) => Promise<Result>)(name, ...values)
  // A failure is not logged, because writing to the log is such a call itself.
  const tell = (name: string, ...values: unknown[]) => void member(name)(...values).catch(() => {})

  /**
   * A long run of labels has an address of 2 MB. In one message, that would hold up the till for a tenth of a second
   * while the browser packs it.
   */
  async function sendAddress(address: string): Promise<number> {
    const partLength = 100_000
    const id = await member<number>('beginPage')()
    for (let start = 0; start < address.length; start += partLength)
      await member('addToAddress')(id, address.slice(start, start + partLength))
    return id
  }

  addEventListener('online', async () => (addresses = await member<NetworkAddress[]>('networkAddresses')()))

  function holdWindowBack(): void {
    // The browser asks the same before a reload or a "tel:" link as before closing, but only those are announced.
    let isAnnounced = false
    const { navigation } = globalThis as { navigation?: EventTarget }
    navigation?.addEventListener('navigate', event => {
      isAnnounced = !(event as Event & { destination: { sameDocument: boolean } }).destination.sameDocument
    })
    addEventListener('keydown', event => {
      if (event.key !== 'F5' && !((event.ctrlKey || event.metaKey) && event.key === 'r')) return
      if (event.defaultPrevented) return
      event.preventDefault()
      location.reload()
    })
    addEventListener('beforeunload', event => {
      if (!isAnnounced) event.preventDefault()
      isAnnounced = false
    })
  }

  const shell: DesktopShell = {
    isPresent: true,
    storePort,
    networkAddresses: () => addresses,
    createLogger(settings) {
      tell('openLog', settings)
      return { log: (level, text) => tell('log', level, text) }
    },
    onCloseRequest(listener) {
      holdWindowBack()
      addEventListener(closeRequest, () => listener())
    },
    destroyWindow: () => tell('quit'),
    focusWindow: () => tell('focusWindow'),
    quit: () => tell('quit'),
    async openPage(address, size, deviceName): Promise<PageWindow> {
      const id = await sendAddress(address)
      await member('openPage')(id, size, deviceName)
      return { print: options => member<void>('printPage')(id, options), close: () => member<void>('closePage')(id) }
    },
    showFileInFolder: member('showFileInFolder'),
    openWithDefaultProgram: member('openWithDefaultProgram'),
    listPrinters: member('listPrinters'),
    renderPdf: member('renderPdf'),
    sendMail: member('sendMail'),
    readFile: member('readFile'),
    readTextFile: member('readTextFile'),
    writeFile: member('writeFile'),
    fileExists: member('fileExists'),
    copyFile: member('copyFile'),
    renameFile: member('renameFile'),
    deleteFile: member('deleteFile'),
    makeFolder: member('makeFolder'),
    listFolder: member('listFolder')
  }
  globalThis.desktopShell = shell
}
