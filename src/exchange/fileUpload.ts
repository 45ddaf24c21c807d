/** @unused Posts a file as a form would. The imports go through `exportImportDataSvc.ts`, which tells the outcome. */
import type { Services } from '../core/services'

export interface FileUpload {
  uploadFileToUrl(file: Blob, url: string): void
}

export function fileUpload({ httpClient, loggerSvc }: Services): FileUpload {
  return {
    uploadFileToUrl(file, url) {
      const form = new FormData()
      form.append('file', file)
      httpClient.post(url, form).catch(error => loggerSvc.error(`The upload to ${url} failed: ${String(error)}`))
    }
  }
}
