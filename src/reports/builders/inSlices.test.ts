/*
 * Checks with a clock moved by hand that `mapInSlices` pauses once a slice has lasted too long,
 * and that a waiting timer then runs before the next entry.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { mapInSlices } from './inSlices'

it('lets other work in between slow entries, and keeps their order', async () => {
  let now = 0
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => now)
  onTestFinished(() => clock.mockRestore())
  const done: unknown[] = []
  setTimeout(() => done.push('screen'))
  const results = await mapInSlices([1, 2, 3], entry => {
    // The clock stands at 15 before the second entry and at 30 before the third, so only the third
    // finds the limit of 20 passed.
    now += 15
    done.push(entry)
    return entry * 2
  })
  expect([done, results]).toEqual([
    [1, 2, 'screen', 3],
    [2, 4, 6]
  ])
})
