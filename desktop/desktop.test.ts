import { readdir, stat, symlink } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, vi } from 'vitest'
import { folderShell } from '../test/harness/folderShell'
import { logFiles } from './logFiles'
import { otherPrograms } from './otherPrograms'
import { lpOptions } from './printers'

it('no path leads out of the data folder', async () => {
  const { desktopShell: files, folder } = folderShell()
  await symlink(tmpdir(), join(folder, 'link'))
  await symlink(`${folder}-nowhere`, join(folder, 'broken'))
  // The check compares the whole first segment with "..", so a name that merely starts with two
  // dots is allowed.
  await files.writeFile('..a/own.txt', 'own')
  // "link/new/x" climbs to the link, the nearest thing that exists, and so resolves outside;
  // "broken" exists as a link, so resolving it fails.
  for (const path of ['../x', 'a/../../x', `${folder}-beside/x`, 'link/x', 'link/new/x', 'broken']) {
    await expect(files.writeFile(path, ''), path).rejects.toThrow()
    await expect(files.renameFile('..a/own.txt', path), path).rejects.toThrow()
  }
  expect(await files.readTextFile(join(folder, '..a/own.txt'))).toBe('own')
})

it('a private file is the user’s alone, also in place of an open one', async () => {
  const { desktopShell: files, folder } = folderShell()
  await files.writeFile('token', 'open')
  // Copying onto itself works because the content is read before the old file is removed; the
  // removal matters, as a mode applies only when a file is made.
  await files.copyFile('token', 'token', { isPrivate: true })
  expect([(await stat(join(folder, 'token'))).mode & 0o777, await files.readTextFile('token')]).toEqual([0o600, 'open'])
})

it('other programs get web addresses and documents of the data folder, and nothing that runs', async () => {
  const { desktopShell: files, folder } = folderShell()
  const start = vi.fn(async (_command: string, _values: string[]) => {})
  const { openWithDefaultProgram: open } = otherPrograms(folder, start)
  await Promise.all(['labels.html', 'run.desktop'].map(name => files.writeFile(name, '')))
  for (const target of ['file:///etc/passwd', '/etc/passwd', '--help', 'run.desktop', 'smb://host/a.html'])
    await expect(open(target), target).rejects.toThrow()
  await open('https://shop.example/?a=1 b')
  await open('labels.html')
  expect(start.mock.calls.map(([, values]) => values.at(-1))).toEqual([
    'https://shop.example/?a=1%20b',
    expect.stringMatching(/^\/.*labels.html$/)
  ])
})

it('an export outside the data folder is shown in its folder, and never opened', async () => {
  const [own, other] = [folderShell(), folderShell()]
  await other.desktopShell.writeFile('run.desktop', '')
  const start = vi.fn(async (_command: string, _values: string[]) => {})
  const { showFileInFolder: show } = otherPrograms(own.folder, start)
  for (const path of [other.folder, 'https://shop.example/a', '--help'])
    await expect(show(path), path).rejects.toThrow()
  await show(join(other.folder, 'run.desktop'))
  expect(start.mock.calls).toEqual([['xdg-open', [other.folder]]])
})

it.each<[[number, number], Parameters<typeof lpOptions>[1], string]>([
  [[80, 131], { deviceName: '' }, '-o media=Custom.80x131mm -o print-scaling=fit -o nopdfAutoRotate'],
  [[297, 210], { deviceName: 'A', landscape: true, marginsType: 1 }, '-d A -o media=A4 -o print-scaling=none'],
  [[50, 25], { deviceName: '', landscape: true }, '-o media=Custom.25x50mm -o print-scaling=fit'],
  [[210, 297], { deviceName: '', landscape: true }, '-o media=A4 -o print-scaling=fit -o landscape']
])('a page of %j with %j goes to CUPS as "%s"', (size, options, wanted) => {
  // A wide 50 by 25 page becomes 25x50 without the landscape option; an upright 210 by 297 page
  // keeps it.
  expect(lpOptions(size, options).join(' ')).toBe(wanted)
})

it('a log file that has grown to 1 MB moves into a numbered one', async () => {
  const { folder } = folderShell()
  const log = logFiles(folder, true)
  await log.open({ folder: 'logs', infoFile: 'info.log', exceptionFile: 'exception.log', infoLevel: 'info' })
  await vi.waitFor(async () => {
    // Each retry adds 300,000 characters, so the fourth, at 1,200,000, passes the limit of
    // 1,048,576.
    await log.log('info', 'x'.repeat(300_000))
    expect(await readdir(join(folder, 'logs'))).toEqual(['exception.log', 'info.log', 'info1.log'])
  })
  await log.close()
  // Without a level of its own, this file takes the logger's "error", so info lines stay out.
  expect((await stat(join(folder, 'logs/exception.log'))).size).toBe(0)
})
