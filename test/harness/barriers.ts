import axe from 'axe-core'
import type { Page } from 'playwright-core'

/** What axe-core finds serious or critical on the page, each rule with its first places. */
export async function barriersOf(page: Page): Promise<string[]> {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source)
  // What fades has too little contrast. A short message may begin to while axe-core is at work.
  const stillness = await page.addStyleTag({ content: '.flash-text { transition: none !important }' })
  await page.waitForFunction(() =>
    document.getAnimations().every(one => one.playState !== 'running' || one.effect?.getTiming().iterations !== 1)
  )
  const { violations } = await page.evaluate<axe.AxeResults>(`axe.run({ resultTypes: ['violations'] })`)
  await stillness.evaluate(style => (style as Element).remove())
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ id, help, nodes }) => {
      const places = nodes.slice(0, 3).map(({ html, failureSummary }) => `${html.slice(0, 200)}\n${failureSummary}`)
      return [`${id} (${nodes.length}): ${help}`, ...places].join('\n')
    })
}
