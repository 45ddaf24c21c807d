/** The window with the client in it: an app window of the machine's browser, with a profile of its own. */
import { existsSync } from 'node:fs'
import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { chromium, type Dialog, type Page } from 'playwright-core'
import { BINDING, bridgeScript, CLOSE_REQUEST, type MachineFacts } from './bridge'
import { launchOptions } from './findBrowser'
import { BLANK_PAGE } from './pageServer'
import type { ShellSettings } from './settings'

export type Members = Record<string, (...values: never[]) => unknown>

export interface TillWindow {
  page: Page
  /** Loads the client, which alone may call the members. */
  showClient(members: Members, facts: MachineFacts): Promise<void>
  focus(): Promise<void>
  close(): Promise<void>
}

export async function openTillWindow(settings: ShellSettings, origin: string): Promise<TillWindow> {
  const clientAddress = `${origin}/${settings.page}`
  const context = await chromium.launchPersistentContext(await profileIn(settings.home), {
    ...launchOptions(settings.browser),
    headless: Boolean(settings.isHeadless),
    // The last keeps the browser from showing a bar about how it was started.
    args: [`--app=${origin}${BLANK_PAGE}`, '--window-size=1280,800', '--test-type'],
    viewport: null
  })
  const page = context.pages()[0] ?? (await context.waitForEvent('page'))
  // With a listener, the browser's own questions are left to the user.
  context.on('dialog', dialog => void (dialog.page() === page && dialog.type() === 'beforeunload' && askClient(dialog)))

  async function askClient(leaving: Dialog): Promise<void> {
    try {
      await leaving.dismiss()
      await page.evaluate(name => dispatchEvent(new Event(name)), CLOSE_REQUEST)
    } catch {
      // The user was quicker, and has answered the browser's question.
    }
  }

  return {
    page,
    async showClient(members, facts) {
      await page.exposeBinding(BINDING, ({ frame }, name: string, ...values: unknown[]) => {
        const isClient = frame === page.mainFrame() && frame.url().split(/[?#]/)[0] === clientAddress
        if (!isClient) throw new Error('Only the client may call the desktop program.')
        if (!Object.hasOwn(members, name)) throw new Error(`The desktop program has no "${name}".`)
        return members[name](...(values as never[]))
      })
      await page.addInitScript(bridgeScript(clientAddress, facts))
      await page.waitForLoadState()
      // In place of the blank page, to which "back" must not lead.
      await page.evaluate(address => void setTimeout(() => location.replace(address)), clientAddress)
      await page.waitForURL(({ href }) => href.startsWith(clientAddress))
    },
    async focus() {
      const session = await context.newCDPSession(page)
      const { windowId, bounds } = await session.send('Browser.getWindowForTarget')
      if (bounds.windowState === 'minimized')
        await session.send('Browser.setWindowBounds', { windowId, bounds: { windowState: 'normal' } })
      await session.detach()
      await page.bringToFront()
    },
    close: () => context.close()
  }
}

/** Many people use one till: its browser remembers no passwords and no customers' addresses. */
const PREFERENCES = {
  credentials_enable_service: false,
  autofill: { profile_enabled: false, credit_card_enabled: false }
}

async function profileIn(home: string): Promise<string> {
  const profile = join(home, 'profile')
  if (existsSync(profile)) return profile
  await mkdir(join(profile, 'Default'), { recursive: true, mode: 0o700 })
  await writeFile(join(profile, 'Default', 'Preferences'), JSON.stringify(PREFERENCES))
  return profile
}
