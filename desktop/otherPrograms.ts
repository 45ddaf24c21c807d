/** Hands addresses and files to the programs that the system has for them. */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { stat } from 'node:fs/promises'
import { dirname, extname, resolve } from 'node:path'
import { pathInside } from './dataFolder'

export interface OtherPrograms {
  openWithDefaultProgram(addressOrPath: string): Promise<void>
  showFileInFolder(path: string): Promise<void>
}

type Start = (command: string, values: string[]) => Promise<void>

/** The client can write any file, and for some kinds to open means to run. */
const DOCUMENTS = ['.html', '.pdf', '.csv', '.txt', '.log', '.jpeg', '.png']

export function otherPrograms(dataFolder: string, start: Start = startDetached): OtherPrograms {
  function open(target: string): Promise<void> {
    if (process.platform === 'win32') return start('rundll32', ['url.dll,FileProtocolHandler', target])
    return start(process.platform === 'darwin' ? 'open' : 'xdg-open', [target])
  }

  return {
    async openWithDefaultProgram(target) {
      if (/^https?:\/\//i.test(target)) return open(new URL(target).href)
      const file = await pathInside(dataFolder, target)
      if (!DOCUMENTS.includes(extname(file)) || !(await stat(file)).isFile()) throw new Error(`No document: ${target}`)
      return open(file)
    },

    // Anywhere on this machine, as the store server chooses where its exports go. The file itself is not opened.
    async showFileInFolder(path) {
      const file = resolve(dataFolder, path)
      if (file.startsWith('\\\\') || !(await stat(file)).isFile()) throw new Error(`No file of this machine: ${path}`)
      if (process.platform === 'win32') return start('explorer', ['/select,', file])
      return process.platform === 'darwin' ? start('open', ['-R', file]) : open(dirname(file))
    }
  }
}

async function startDetached(command: string, values: string[]): Promise<void> {
  const program = spawn(command, values, { detached: true, stdio: 'ignore' })
  await once(program, 'spawn')
  program.unref()
}
