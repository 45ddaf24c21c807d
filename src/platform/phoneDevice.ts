/** What the client needs of the phone, through plugins. Those without a browser version are loaded on a phone only. */
import { App } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { Device } from '@capacitor/device'
import { Keyboard } from '@capacitor/keyboard'
import { StatusBar, Style } from '@capacitor/status-bar'
import type { Services } from '../core/services'
import { readBarcode } from './barcodeCamera'
import { browseZeroconf, ownIpAddress, type ZeroconfEvent } from './phoneNetwork'

export interface PhoneDevice {
  whenReady(): Promise<void>
  /** Keyboard and status bar as the page needs them: forms bring their own order and scrolling. */
  prepareScreen(): Promise<void>
  /** Stays the same on this device. */
  id(): Promise<string>
  /** The address on the local network; none when the platform does not tell. */
  ownIpAddress(): Promise<string | undefined>
  /** Gives the function that stops browsing. */
  browseZeroconf(type: string, domain: string, listener: (event: ZeroconfEvent) => void): () => void
  /** Gives the function that stops listening. */
  onBackButton(listener: () => void): () => void
  /** Prints what the page on show has for paper. */
  printPage(): Promise<void>
  /** Opens the camera. Nothing when the user closed it; rejects where there is none. */
  scanBarcode(): Promise<string | undefined>
}

export function phoneDevice(_services: Services): PhoneDevice {
  return {
    whenReady: () => Promise.resolve(),
    async prepareScreen() {
      if (!Capacitor.isNativePlatform()) return
      // Not every phone knows each of these.
      await Promise.allSettled([
        Keyboard.setAccessoryBarVisible({ isVisible: false }),
        Keyboard.setScroll({ isDisabled: true }),
        StatusBar.setStyle({ style: Style.Default })
      ])
    },
    id: async () => (await Device.getId()).identifier,
    ownIpAddress,
    browseZeroconf,
    onBackButton(listener) {
      const handle = App.addListener('backButton', listener)
      return () => void handle.then(({ remove }) => remove())
    },
    async printPage() {
      if (!Capacitor.isNativePlatform()) return window.print()
      const { Printer } = await import('@capgo/capacitor-printer')
      await Printer.printWebView()
    },
    scanBarcode: readBarcode
  }
}
