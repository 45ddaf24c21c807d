/** The application's own folder for log files on the phone's external storage. */
import { Directory, Encoding, Filesystem } from '@capacitor/filesystem'
import type { Services } from '../core/services'

export interface LogFile {
  name: string
  /** Epoch milliseconds of the last change. */
  changed: number
}

export interface LogFolder {
  readonly name: string
  list(): Promise<LogFile[]>
  /** Makes the file when it is missing. */
  append(name: string, text: string): Promise<void>
  remove(name: string): Promise<void>
}

const directory = Directory.External

export function logFolder(_services: Services): LogFolder {
  return {
    name: directory,
    async list() {
      const { files } = await Filesystem.readdir({ path: '', directory })
      return files.filter(file => file.type === 'file').map(({ name, mtime }) => ({ name, changed: mtime }))
    },
    append: (path, data) => Filesystem.appendFile({ path, data, directory, encoding: Encoding.UTF8 }),
    remove: path => Filesystem.deleteFile({ path, directory })
  }
}
