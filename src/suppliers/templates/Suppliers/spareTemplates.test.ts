// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { mountTemplate } from '../../../../test/harness/mountTemplate'
import { openScreen, serverForTests } from '../../../../test/harness/openScreen'
import type { SuppliersScreen } from '../../SuppliersCntrlr'

const shop = serverForTests()

// Both templates show the form without tabs, so texts from its different sections must be visible
// without any further step.
it.each(['Suppliers/newSuppliers', 'Suppliers/supplierDetails'])('%s has all sections on one page', async template => {
  const { screen } = await openScreen<SuppliersScreen>('app.suppliers', { shop })
  await screen.showSuppliersDetails({ _id: 'supplier_13' })
  const view = await mountTemplate(template, screen)
  for (const text of ['Kaveri Wholesale', 'Supplier Since', 'IFSC Code', 'Allowed Credit']) await view.sees(text)
})

it('a card names what is missing, and picks its supplier', async () => {
  const take = vi.fn()
  const parameters = { pick: { text: 'Add Supplier', take } }
  const { screen, services } = await openScreen<SuppliersScreen>('app.suppliers', { shop, parameters })
  const supplier = services.supplierDataSvc.getSupplierById(14)
  // The card takes its supplier from this extra object, not from an opened form.
  const view = await mountTemplate('Suppliers/supplierInfoCard', screen, services, { supplier })
  await view.sees('Add Email')
  await view.press('Add to Receiving')
  // Polled, because the pick may finish after the press has returned. Comparing the whole list of
  // calls also proves that `take` ran once, with the supplier as its one argument.
  await expect.poll(() => take.mock.calls).toEqual([[expect.objectContaining({ person_id: 14, allow_credit: '' })]])
})
