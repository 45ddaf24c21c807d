// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { folderShell } from '../../../test/harness/folderShell'
import { createTestServices } from '../../../test/harness/testServices'
import type { DesktopShell } from '../../platform/desktopShell'
import type { EmailSettings } from '../../settings/sections/messageSettings'

const ON = { value: true, afterSale: true, toOwner: true, toCustomer: true }
/**
 * An empty element is enough: `styledMarkup` only refuses a missing one.
 */
const invoice = document.createElement('div')

function mailing(enableEmail: EmailSettings = ON) {
  const sendMail = vi.fn<DesktopShell['sendMail']>(async () => {})
  // Writes the markup under the PDF's name and returns that name as the path, so `leftFiles` shows
  // each document that was not deleted. `desktopShell` is declared further down, which works
  // because this runs only after it is set.
  const renderPdf = vi.fn<DesktopShell['renderPdf']>(async (markup, name) => {
    await desktopShell.writeFile(name, markup)
    return name
  })
  const { desktopShell } = folderShell({ sendMail, renderPdf })
  const services = createTestServices({ desktopShell })
  const ownersInfo = { company: 'Tea House', email: 'owner@shop.example', emailPassword: 'secret' }
  services.appState.mergedConfigurationsData = { enableEmail, ownersInfo }
  const customers = vi.spyOn(services.customerDataSvc, 'getCustomerById')
  // Customer 1 alone is known. Any other number gives no record, and so no customer address.
  customers.mockImplementation(id => (id === 1 ? ({ email: 'meera@home.example' } as never) : undefined))
  const sent = () => sendMail.mock.calls.map(([, { attachments, to }]) => [to, ...attachments.map(({ path }) => path)])
  return { ...services.html2PdfSvc, services, renderPdf, sent, leftFiles: () => desktopShell.listFolder('.') }
}

it('two sales at once each keep their recipients and their files', async () => {
  const { html2Pdf, leftFiles, sent, setInfo } = mailing()
  setInfo({ sale_id: 'POS 12', customer_id: 1 }, 'package-details')
  // Not awaited, so the next `setInfo` replaces the details while this document is still being
  // rendered.
  const first = html2Pdf(invoice, 'sales', true, invoice)
  // The customer number outweighs the address given beside it: 99 is unknown, so the old address
  // must not get the mail. The order number "../7" becomes "-7.pdf", which can't lead out of the
  // folder.
  setInfo({ order_no: '../7', customer_id: 99, email: 'old@home.example' })
  await Promise.all([first, html2Pdf(invoice, 'takeAway')])

  // Sorted, because the test doesn't fix which of the two mails goes out first.
  expect(sent().sort()).toEqual([
    ['owner@shop.example,', '-7.pdf'],
    ['owner@shop.example,meera@home.example,', 'pos-12.pdf', 'pos-12-package-details.pdf']
  ])
  expect(await leftFiles()).toEqual([])
})

// Each case stops at another check: the strict comparison with `true`, the switch for sales, the
// empty list of recipients (`othersEmail` counts only with `toOthers`), and the missing type.
it.each<[string, EmailSettings, string]>([
  ['mail is switched on by a text', { ...ON, value: 'true' as never }, 'sales'],
  ['it is off after sales', { ...ON, afterSale: false }, 'sales'],
  ['nobody is to get it', { value: true, afterSale: true, othersEmail: 'a@b.example' }, 'sales'],
  ['the kind of sale is missing', ON, '']
])('nothing is rendered when %s', async (_case, settings, type) => {
  const { html2Pdf, renderPdf, setInfo } = mailing(settings)
  setInfo({ sale_id: 1, customer_id: 1 })
  await html2Pdf(invoice, type)
  expect(renderPdf).not.toHaveBeenCalled()
})

it('when the second document can’t be rendered, no mail goes out and the first one is deleted', async () => {
  const { html2Pdf, leftFiles, renderPdf, sent, setInfo } = mailing()
  // The first call still writes its file and the second rejects, so there is one PDF to clean up.
  renderPdf.mockImplementationOnce(renderPdf.getMockImplementation()!).mockRejectedValueOnce(new Error('No browser'))
  setInfo({ sale_id: 1 })
  await html2Pdf(invoice, 'sales', true, invoice)
  expect([sent(), await leftFiles()]).toEqual([[], []])
})
