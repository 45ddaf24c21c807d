import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { onTestFinished } from 'vitest'
import { dataFiles } from '../../desktop/dataFolder'
import type { DesktopShell } from '../../src/platform/desktopShell'
import { createTestServices } from './testServices'

/** A desktop shell with the real file operations, on a data folder that lasts for this test. */
export function folderShell(members: Partial<DesktopShell> = {}): { desktopShell: DesktopShell; folder: string } {
  const folder = mkdtempSync(join(tmpdir(), 'shell-data-'))
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }))
  const desktopShell = { ...createTestServices().desktopShell, isPresent: true, ...dataFiles(folder), ...members }
  return { desktopShell, folder }
}
