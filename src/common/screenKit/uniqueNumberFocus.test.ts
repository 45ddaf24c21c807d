// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { CommonValidationKit } from '.'

it('Enter leads through the serial and IMEI numbers of all units, then to the button that ends the entry', () => {
  const { commonControllerValidationSvc } = createTestServices()
  const screen = {} as CommonValidationKit
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  // The order Enter has to follow: the serial number of a unit, its two IMEI numbers, then the
  // next unit.
  const fields = ['serial1', 'imei11', 'imei12', 'serial2', 'imei21', 'imei22']
  document.body.innerHTML =
    `<div>${fields.map(id => `<label class="unique-number-field"><div><input id="${id}"></div></label>`).join('')}</div>` +
    '<button id="finishAddImeiBtn">Add</button>'

  const visited = fields.map((id, index) => {
    // `index % 3` is 0 for a serial number and 1 or 2 for an IMEI number: index 4 is `imei21`,
    // passed as 1 with unit 2.
    screen.imeiEnterdValue(document.getElementById(id)!, true, index % 3, 2, 2, index < 3 ? 1 : 2)
    return document.activeElement?.id
  })
  // Each Enter lands one field further, so the visited ids are the list without its first, closed
  // by the button.
  expect(visited).toEqual([...fields.slice(1), 'finishAddImeiBtn'])
})
