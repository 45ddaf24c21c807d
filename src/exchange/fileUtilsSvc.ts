/** Pictures and files as texts, for the desktop shell. */
import type { Services } from '../core/services'
import { base64Of, bytesOf } from './base64'

interface FileUtils {
  /** @unused The scaled picture as a PNG data address. */
  compressImage(file: Blob, scale: number): Promise<string>
  /** @unused The file as a data address. */
  getImageForCanvas(file: Blob): Promise<string>
  /** @unused Gives what it has drawn as a JPEG data address. */
  drawImageOnCanvas(canvas: HTMLCanvasElement, image: HTMLImageElement, scale: number): string
  /** The base64 text of an image's data address; any other text stays as it is. */
  getNormalizedImageBase64(dataUrl: string): string
  /** @unused */
  encodeToBase64(path: string): Promise<string>
  decodeFromBase64(text: string): Uint8Array
}

/** Empty outside the desktop shell. */
export type FileUtilsSvc = Partial<FileUtils>

export function fileUtilsSvc({ configDataSvc, desktopShell }: Services): FileUtilsSvc {
  if (!configDataSvc.isElectron()) return {}
  const utils: FileUtils = {
    async compressImage(file, scale) {
      const image = new Image()
      image.src = await dataUrlOf(file)
      await image.decode()
      return drawScaled(document.createElement('canvas'), image, scale).toDataURL()
    },
    getImageForCanvas: dataUrlOf,
    drawImageOnCanvas: (canvas, image, scale) => drawScaled(canvas, image, scale).toDataURL('image/jpeg'),
    getNormalizedImageBase64: dataUrl => dataUrl.replace(/^data:image\/\w+;base64,/, ''),
    encodeToBase64: async path => base64Of(await desktopShell.readFile(path)),
    decodeFromBase64: bytesOf
  }
  return utils
}

async function dataUrlOf(file: Blob): Promise<string> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  return `data:${file.type || 'application/octet-stream'};base64,${base64Of(bytes)}`
}

function drawScaled(canvas: HTMLCanvasElement, image: HTMLImageElement, scale: number): HTMLCanvasElement {
  canvas.width = Math.trunc(image.width * scale)
  canvas.height = Math.trunc(image.height * scale)
  canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas
}
