/** How long the cart of a page takes to show what a press has changed. */
import type { Page } from 'playwright-core'

interface Drawing {
  /** From the press of a key or button to the picture, without the time that the store server took. */
  sincePress: number
  /** From the arrived answer to the picture. */
  sinceAnswer: number
}

export async function scan(page: Page, code: string): Promise<void> {
  await page.keyboard.insertText(code)
  await page.keyboard.press('Enter')
}

export async function drawingAfter(page: Page, act: () => Promise<void>): Promise<Drawing> {
  const drawing = page.evaluate(nextDrawing)
  await page.waitForFunction(() => performance.getEntriesByName('watching').length > 0)
  await act()
  return drawing
}

/** Runs in the page. */
function nextDrawing(): Promise<Drawing> {
  performance.clearResourceTimings()
  return new Promise(resolve => {
    let pressedAt = 0
    const observer = new MutationObserver(() => {
      observer.disconnect()
      performance.clearMarks()
      requestAnimationFrame(() =>
        setTimeout(() => {
          const drawnAt = performance.now()
          // A purchase sends its tax step behind the answer that has brought the line.
          const answer = (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).findLast(
            ({ name }) => !name.includes('setLocalTax')
          )!
          const serverTime = answer.responseStart - answer.requestStart
          resolve({ sincePress: drawnAt - pressedAt - serverTime, sinceAnswer: drawnAt - answer.responseEnd })
        })
      )
    })
    for (const press of ['keydown', 'click']) {
      addEventListener(
        press,
        event => {
          if (pressedAt || (event instanceof KeyboardEvent && event.key !== 'Enter')) return
          pressedAt = event.timeStamp
          observer.observe(document.querySelector('.cart-lines')!, {
            childList: true,
            characterData: true,
            subtree: true
          })
        },
        { capture: true }
      )
    }
    performance.mark('watching')
  })
}
