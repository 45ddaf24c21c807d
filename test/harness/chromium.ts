import { execFileSync } from 'node:child_process'
import { chromium, type Browser } from 'playwright-core'

/** Nothing that a test did not ask for. */
const QUIET = [
  '--disable-gpu',
  '--disable-quic',
  '--no-first-run',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync'
]

/** The Chromium named by CHROMIUM, else the one on PATH. */
export function launchChromium(): Promise<Browser> {
  const executablePath = execFileSync('sh', ['-c', 'command -v "${CHROMIUM:-chromium}"'], { encoding: 'utf8' }).trim()
  return chromium.launch({ executablePath, args: QUIET })
}
