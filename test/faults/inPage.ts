/** These functions run in the page, so none of them can use anything from outside itself but `look` and `nameOf`. */

export interface Sight {
  /** "popup", "receipt", "shops", "login", "home", "changing", or one that a kind of write names. */
  screen: string
  text: string
  cart: Record<string, number>
  /** The names of the buttons that can be pressed; a chosen one has "*" behind it. */
  buttons: string[]
}

/** The page's calls to the store server: a cashier sees by the screen when they have ended, the run counts them. */
declare const traffic: { running: number; scans: number }

/** Selectors of the screens that the kinds of write name. */
declare const ownScreens: Record<string, string>

/** Before the client. */
export function watchTraffic(): void {
  Object.assign(globalThis, { traffic: { running: 0, scans: 0 } })
  const { open } = XMLHttpRequest.prototype
  XMLHttpRequest.prototype.open = function (this: XMLHttpRequest, ...sent: unknown[]) {
    const address = String(sent[1])
    if (!address.includes('socket.io') && !address.includes('pingtestApi')) {
      traffic.running++
      this.addEventListener('loadend', () =>
        Object.assign(traffic, {
          running: traffic.running - 1,
          scans: traffic.scans + Number(address.includes('additem'))
        })
      )
    }
    Reflect.apply(open, this, sent)
  }
}

/** Waits until the screen has answered what was done and stands still. */
export async function untilSettled({ before, scans }: { before?: Sight; scans: number }): Promise<Sight> {
  const start = Date.now()
  for (let last = ''; ; await new Promise(resolve => setTimeout(resolve, 15))) {
    const sight = look()
    const now = JSON.stringify(sight)
    const hasChanged = now !== JSON.stringify(before) && (sight.screen === 'popup' || traffic.scans >= scans)
    const isStill = now === last && !traffic.running && sight.screen !== 'changing'
    if (Date.now() - start > 15_000 || (isStill && (hasChanged || Date.now() - start > 3000))) {
      traffic.scans = 0
      return sight
    }
    last = traffic.running ? '' : now
  }
}

/** An icon is a word in its font, which nobody reads. */
export function nameOf(button: HTMLElement): string {
  const icons = [...button.querySelectorAll('[aria-hidden=true]')]
  const text = icons.reduce((text, icon) => text.replace(icon.textContent, ''), button.textContent)
  return button.getAttribute('aria-label') ?? text.trim()
}

/** What a person sees of it. */
export function look(): Sight {
  const all = (selector: string, within: ParentNode = document) =>
    [...within.querySelectorAll<HTMLElement>(selector)].filter(element => !element.closest('[class*="-leave-active"]'))
  const has = (selector: string) => all(selector).length > 0
  // The one that was opened last covers the others.
  const front = all('.popup-window, #receiptScroll').at(-1)
  const buttons = all('button:not([disabled]):not(.invisible)', front).map(
    button => nameOf(button) + (button.ariaPressed === 'true' ? '*' : '')
  )
  const cart = all('.cart-lines li').map(line => [
    line.querySelector('.line-name > *')?.textContent.trim(),
    parseFloat(line.querySelector('.line-figure, span.line-quantity')?.textContent ?? '')
  ])
  const screens: [Sight['screen'], boolean][] = [
    ['changing', !front && has('.q-dialog') && !Object.values(ownScreens).some(own => has(`.q-dialog ${own}`))],
    ['popup', Boolean(front?.matches('.popup-window'))],
    ['receipt', Boolean(front)],
    ['login', has('.login-card')],
    ['home', has('.dashboard-tile')],
    ...Object.entries(ownScreens).map(([name, selector]): [string, boolean] => [name, has(selector)]),
    ['shops', location.hash.includes('servers')]
  ]
  return {
    screen: screens.find(([, isShown]) => isShown)?.[0] ?? 'changing',
    text: (front ?? all('.sale-work .screen-narrow')[0])?.innerText.replace(/\s+/g, ' ') ?? '',
    cart: Object.fromEntries(cart) as Sight['cart'],
    buttons
  }
}

/** Presses the button if a finger can get at it, or else only gives its middle, once it stands still. */
export async function reach({
  name,
  how
}: {
  name: string
  how: 'click' | 'focus' | 'aim'
}): Promise<{ x: number; y: number } | undefined> {
  const middleOf = (button: Element) => {
    const { left, top, width, height } = button.getBoundingClientRect()
    return { x: left + width / 2, y: top + height / 2 }
  }
  for (const end = Date.now() + 2000; Date.now() < end; await new Promise(resolve => setTimeout(resolve, 15))) {
    const button = [...document.querySelectorAll<HTMLElement>('button:not([disabled]), .dashboard-tile')].findLast(
      button => {
        const text = nameOf(button)
        if (!(button.matches('.dashboard-tile, .overflow-hidden') ? text.includes(name) : text === name)) return false
        button.scrollIntoView({ block: 'nearest' })
        return button.contains(document.elementFromPoint(middleOf(button).x, middleOf(button).y))
      }
    )
    if (!button || (how !== 'click' && button.closest('[class*="-enter-active"]'))) continue
    if (how !== 'aim') button.focus()
    if (how === 'click') button.click()
    return middleOf(button)
  }
  return undefined
}
