// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { effectScope, reactive } from 'vue'
import { noteFault } from '../../../test/harness/faults'
import { mountTemplate } from '../../../test/harness/mountTemplate'
import { openScreen, signedInDevice } from '../../../test/harness/openScreen'
import type { TemplatesScreen } from './crmTemplatesCntrlr'
import { newCrmTemplateCntrls, type TemplateWindowScreen } from './newCrmTemplateCntrls'

const messagesOf = (template?: { templates: { message: string }[] }) => template?.templates.map(one => one.message)

it('counts the letters of an SMS, and refuses an empty form and a default type', async () => {
  const { screen, answer } = await openScreen<TemplatesScreen>('app.crmTemplates', { shop: { plain: noteFault } })
  const view = await mountTemplate('Promo/crmTemplates', screen)
  await view.type('Enter template here', 'x'.repeat(159))
  await view.sees('1 remaining')
  await view.type('Enter template here', 'x'.repeat(160))
  await view.sees('More than 1 SMS')
  expect(view.button('Delete Birthday')).toBeUndefined()

  await screen.create()
  expect(await answer('Close')).toBe('Warning\nPlease enter template name & message')
  screen.templateType = 'Birthday'
  await screen.create()
  expect(await answer('Close')).toBe('Error\nCannot create default types please update the existing')
})

it('adds a second edit to the first, and lets rows follow the shop unless somebody has typed in them', async () => {
  const { screen, server } = await openScreen<TemplatesScreen>('app.crmTemplates', { shop: { plain: noteFault } })
  const [, anniversary, bbc] = screen.crmTemplates
  screen.edit(anniversary)
  anniversary.templates[0].message = 'Still typing'
  for (const added of ['One', 'Two']) {
    screen.edit(bbc)
    bbc.newTemplate = added
    await screen.updateTemplate(bbc)
    await expect.poll(() => messagesOf(screen.waitingVersion(bbc))).toContain(added)
  }
  expect(bbc.templates).toHaveLength(1)
  await server.approveTemplates()
  await expect.poll(() => messagesOf(screen.crmTemplates[2])?.slice(1)).toEqual(['One', 'Two'])
  expect(messagesOf(screen.crmTemplates[1])).toEqual(['Still typing'])
})

it('sends only what was typed, over what another device has changed since', async () => {
  const { screen, services } = await openScreen<TemplatesScreen>('app.crmTemplates', { shop: { plain: noteFault } })
  const bbc = screen.crmTemplates[2]
  screen.edit(bbc)
  bbc.newTemplate = 'Mine'
  const { _id, _rev, name, templates } = bbc
  await services.campaignServerApis.crmTemplateApi({
    _id,
    _rev,
    name,
    templates: [...templates, { message: 'Theirs' }]
  })
  const waiting = () => messagesOf(screen.waitingVersion(bbc))
  await expect.poll(waiting).toContain('Theirs')
  await screen.updateTemplate(bbc)
  await expect.poll(waiting).toEqual([...messagesOf({ templates })!, 'Theirs', 'Mine'])
})

it('does not delete a template by the edit that follows a refused delete', async () => {
  const { screen, services, answer } = await openScreen<TemplatesScreen>('app.pendingTemplates', {
    shop: { plain: noteFault }
  })
  const [festival] = screen.crmTemplates
  const send = vi.spyOn(services.campaignServerApis, 'crmTemplateApi').mockRejectedValueOnce({ status: 400 })
  await Promise.all([screen.deleteTemplate(festival), answer('Ok')])
  expect(await answer('Close')).toBe('Error\nFailed')
  await screen.updateTemplate(festival)
  expect(send.mock.lastCall![0]).not.toHaveProperty('deleted')

  await Promise.all([screen.deleteTemplate(festival), answer('Ok')])
  await expect.poll(() => screen.crmTemplates).toEqual([])
})

it('has a second editor, which refuses a taken name and marks what is new', async () => {
  const { services, answer } = await signedInDevice({ shop: { plain: noteFault } })
  const { campaignSvc } = services
  const screen = reactive({}) as TemplateWindowScreen
  effectScope().run(() => newCrmTemplateCntrls(screen, services))
  Object.assign(screen, { templateType: 'FESTIVAL', message: 'Hello' })
  await screen.create()
  expect(await answer('Close')).toBe('Error\nTemplate Already exist with same name ')
  screen.templateType = 'Sale'
  await screen.create()
  expect(await answer('Close')).toBe('Success\nReach Out To Tendrik Team for Approval')
  await expect.poll(() => campaignSvc.getPmTemplates()[1]?.templates).toMatchObject([{ bApproved: false }])

  screen.openNewModal(campaignSvc.getCrmTemplates()[2])
  const view = await mountTemplate('Promo/modal/createCrmTemplate', screen, services)
  await view.type('Enter new template here.', 'Come back')
  await view.press('Update')
  await answer('Close')
  const marks = () => campaignSvc.getCrmTemplateByDocId('ct_3', true)?.templates.map(one => one.bApproved)
  await expect.poll(marks).toEqual([undefined, false])

  await Promise.all([screen.deleteTemplate(campaignSvc.getPmTemplates()[0]), answer('Ok')])
  await expect.poll(() => campaignSvc.getCrmTemplateByDocId('ct_5', true)).toBeUndefined()
})
