/** Reads a barcode with the device's camera. */
import { Capacitor } from '@capacitor/core'

/** Nothing when the user closed the camera; rejects where there is none. */
export async function readBarcode(): Promise<string | undefined> {
  // The plugin's browser version waits for ever when it gets no picture.
  if (!Capacitor.isNativePlatform()) await askForCamera()
  // Large, and needed on few devices.
  const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint } = await import('@capacitor/barcode-scanner')
  try {
    return (await CapacitorBarcodeScanner.scanBarcode({ hint: CapacitorBarcodeScannerTypeHint.ALL })).ScanResult
  } catch (error) {
    if (/cancel/i.test(String(error))) return undefined
    throw error
  }
}

async function askForCamera(): Promise<void> {
  if (!navigator.mediaDevices) throw new Error('The browser lets only pages with a secure address use the camera.')
  try {
    const picture = await navigator.mediaDevices.getUserMedia({ video: true })
    for (const track of picture.getTracks()) track.stop()
  } catch {
    throw new Error('This device has no camera that may be used.')
  }
}
