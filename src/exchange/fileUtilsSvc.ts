/** Files and pictures of the device. */
import type { Services } from '../core/services'

export interface FileUtilsSvc {
  /** The base64 text of an image's data address; any other text stays as it is. */
  getNormalizedImageBase64(dataUrl: string): string
}

export function fileUtilsSvc(_services: Services): FileUtilsSvc {
  return { getNormalizedImageBase64: dataUrl => dataUrl.replace(/^data:image\/\w+;base64,/, '') }
}
