/** The one folder in which the client may read and write. */
import * as fs from 'node:fs/promises'
import { basename, dirname, isAbsolute, join, relative, resolve, sep } from 'node:path'
import type { DesktopFiles } from '../src/platform/desktopShell'

const OWNER_ONLY = 0o600

/** The real place of a path. Throws when that is outside the folder, be it through a link. */
export async function pathInside(folder: string, path: string): Promise<string> {
  const place = await withoutLinks(resolve(folder, path))
  const way = relative(await withoutLinks(resolve(folder)), place)
  if (way.split(sep)[0] === '..' || isAbsolute(way)) throw new Error(`Outside the data folder: ${path}`)
  return place
}

async function withoutLinks(path: string): Promise<string> {
  // What isn't there yet will be made below its nearest folder; a link that leads nowhere is there, and fails.
  const isThere = await fs.lstat(path).then(Boolean, () => false)
  if (isThere || dirname(path) === path) return fs.realpath(path)
  return join(await withoutLinks(dirname(path)), basename(path))
}

export function dataFiles(folder: string): DesktopFiles {
  const at = (path: string) => pathInside(folder, path)

  const files: DesktopFiles = {
    readFile: async path => new Uint8Array(await fs.readFile(await at(path))),
    readTextFile: async path => fs.readFile(await at(path), 'utf8'),
    async writeFile(path, content, options) {
      const file = await at(path)
      await fs.mkdir(dirname(file), { recursive: true })
      // A file keeps the rights that it was made with.
      if (options?.isPrivate) await fs.rm(file, { force: true })
      await fs.writeFile(file, content, options?.isPrivate ? { mode: OWNER_ONLY } : {})
    },
    fileExists: async path => fs.stat(await at(path)).then(Boolean, () => false),
    copyFile: async (from, to, options) => files.writeFile(to, await files.readFile(from), options),
    renameFile: async (from, to) => fs.rename(await at(from), await at(to)),
    deleteFile: async path => fs.unlink(await at(path)),
    makeFolder: async path => void (await fs.mkdir(await at(path), { recursive: true })),
    listFolder: async path => (await fs.readdir(await at(path))).sort()
  }
  return files
}
