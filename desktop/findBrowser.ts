import { existsSync } from 'node:fs'
import { delimiter, isAbsolute, join } from 'node:path'
import type { LaunchOptions } from 'playwright-core'

const COMMANDS = ['chromium', 'chromium-browser', 'google-chrome', 'microsoft-edge']
const MAC_PROGRAMS = ['Chromium', 'Google Chrome', 'Microsoft Edge']
const WINDOWS_PROGRAMS = ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe']

/** The one named by CHROMIUM, else the machine's Chromium, Chrome or Edge. */
export function findBrowser(env: NodeJS.ProcessEnv): string {
  const onPath = (command: string) =>
    isAbsolute(command) ? [command] : (env.PATH ?? '').split(delimiter).map(folder => join(folder, command))
  const windowsFolders = [env.PROGRAMFILES, env['PROGRAMFILES(X86)'], env.LOCALAPPDATA].flatMap(folder => folder ?? [])
  const places = env.CHROMIUM
    ? onPath(env.CHROMIUM)
    : [
        ...COMMANDS.flatMap(onPath),
        ...MAC_PROGRAMS.map(name => `/Applications/${name}.app/Contents/MacOS/${name}`),
        ...WINDOWS_PROGRAMS.flatMap(program => windowsFolders.map(folder => join(folder, program)))
      ]
  const found = places.find(existsSync)
  if (!found) throw new Error('Install Chromium, Chrome or Edge, or set CHROMIUM to its path.')
  return found
}

export function launchOptions(browser: string): LaunchOptions {
  return {
    executablePath: browser,
    // Chromium has no sandbox for root.
    chromiumSandbox: process.getuid?.() !== 0,
    // The shell closes its browsers itself, after which it has more to close.
    handleSIGINT: false,
    handleSIGTERM: false
  }
}
