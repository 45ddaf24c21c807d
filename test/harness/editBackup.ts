import { readFile, writeFile } from 'node:fs/promises'
import { gunzipSync, gzipSync } from 'node:zlib'

/** Gives a backup other lines: each is a document behind the name of its database. */
export async function editBackup(path: string, edit: (lines: string) => string): Promise<void> {
  const lines = gunzipSync(new Uint8Array(await readFile(path))).toString()
  await writeFile(path, new Uint8Array(gzipSync(edit(lines))))
}
