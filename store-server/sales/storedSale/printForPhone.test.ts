import { expect, it, vi } from 'vitest'
import { guestSession } from '../../sessions'
import { defaultSettings } from '../../settings/defaultSettings'
import { printForPhone } from './printForPhone'

it.each([
  ['MobileApp', true, false, 1],
  ['MobileApp', false, false, 0],
  ['MobileApp', true, true, 0],
  ['DeskTopApp', true, false, 0]
])(
  'a sale of a %s that asks for paper: %s; phones print themselves: %s; pushes %i',
  (clientType, asks, own, pushes) => {
    const push = vi.fn()
    const settings = { ...defaultSettings(''), cloudPrintOnMobile: own }
    printForPhone({ push, settings, session: { ...guestSession(), clientType } }, { print_after_sale: asks })
    expect(push).toHaveBeenCalledTimes(pushes)
  }
)
