/** The approved message templates, or those that wait for approval: each row is a copy that can be edited. */
import { watch } from 'vue'
import type { Services } from '../../core/services'
import { withDifference } from '../../common/withDifference'
import { creation, installCrmKit, type CrmKit } from '../crmKit'
import type { SmsTemplate } from '../crmRecords'
import {
  changedTemplateOf,
  clearForm,
  copyOf,
  DEFAULT_TYPES,
  newTemplateOf,
  type NewTemplateForm,
  type ShownTemplate
} from './templateRules'

export interface TemplatesScreen extends CrmKit, NewTemplateForm {
  isPendingList: boolean
  crmTemplates: ShownTemplate[]
  isDefault(template: ShownTemplate): boolean
  hasTypedChanges(template: ShownTemplate): boolean
  /** For an approved template: its changed version, which is not approved yet. */
  waitingVersion(template: SmsTemplate): SmsTemplate | undefined
  create(): Promise<void>
  /** Turns the edit mode on or off; what was typed stays. */
  edit(template: ShownTemplate): void
  updateTemplate(template: ShownTemplate): Promise<void>
  deleteMessage(template: ShownTemplate, position: number): Promise<void>
  deleteTemplate(template: ShownTemplate): Promise<void>
}

const contentOf = (template: ShownTemplate) =>
  JSON.stringify([template.name, changedTemplateOf(template).templates.map(({ message }) => message)])

export function crmTemplatesCntrlr(screen: TemplatesScreen, services: Services): void {
  const { campaignServerApis: server, campaignSvc, navHandler } = services
  installCrmKit(screen, services)
  const isPendingList = navHandler.getCurrentState() === 'app.pendingTemplates'
  const stored = () => (isPendingList ? campaignSvc.getPmTemplates() : campaignSvc.getCrmTemplates())
  const storedOf = (row: ShownTemplate) => campaignSvc.getCrmTemplateByDocId(row._id, isPendingList) ?? row
  /** What each row held before anybody typed in it. */
  const untouched = new Map<string, ShownTemplate>()
  const askForApproval = () => screen.showPopUp('Please call us for approval', 'Success')

  /** An edit starts from the change that waits for approval. Otherwise it would undo that change. */
  function freshRow(template: SmsTemplate, isEdit = false): ShownTemplate {
    const { name, templates } = (isEdit && screen.waitingVersion(template)) || template
    const row = { ...copyOf({ ...template, name, templates }), isEdit, newTemplate: '' }
    untouched.set(row._id, copyOf(row))
    return row
  }

  function followShop(): void {
    screen.crmTemplates = stored().map(template => {
      const row = screen.crmTemplates.find(({ _id }) => _id === template._id)
      if (!row) return freshRow(template)
      const before = untouched.get(row._id)
      return Object.assign(row, withDifference(freshRow(template, row.isEdit), before, copyOf(row)))
    })
  }

  const members: Omit<TemplatesScreen, keyof CrmKit> = {
    isPendingList,
    crmTemplates: [],
    isDefault: row => DEFAULT_TYPES.includes(storedOf(row).name),
    hasTypedChanges: row => contentOf(row) !== contentOf(untouched.get(row._id) ?? row),
    waitingVersion: ({ _id }) => (isPendingList ? undefined : campaignSvc.getCrmTemplateByDocId(_id, true)),
    async create() {
      const template = newTemplateOf(screen)
      if (!template) return
      await screen.send({
        creates: creation('The template', campaignSvc.getPmTemplates, ({ name }) => name === template.name.trim()),
        call: () => server.crmTemplateApi(template),
        accepted() {
          clearForm(screen)
          askForApproval()
        }
      })
    },
    edit(row) {
      Object.assign(row, screen.hasTypedChanges(row) ? { isEdit: !row.isEdit } : freshRow(storedOf(row), !row.isEdit))
    },
    updateTemplate(row) {
      const template = changedTemplateOf(row)
      return screen.send({
        call: () => server.crmTemplateApi(template),
        accepted() {
          // An approved template stays as it is until its change is approved too.
          Object.assign(row, freshRow(isPendingList ? template : storedOf(row)))
          askForApproval()
        }
      })
    },
    deleteMessage(row, position) {
      row.templates.splice(position, 1)
      return screen.updateTemplate(row)
    },
    deleteTemplate: row =>
      screen.showConfirm(() =>
        screen.send({
          call: () => server.crmTemplateApi({ ...storedOf(row), deleted: '1' }),
          accepted: () => screen.showPopUp('Template deleted!', 'Success')
        })
      )
  }
  Object.assign(screen, members)
  screen.keepUnsaved(
    () => Boolean(screen.templateType || screen.message) || screen.crmTemplates.some(screen.hasTypedChanges)
  )
  watch(() => [...campaignSvc.getCrmTemplates(), ...campaignSvc.getPmTemplates()], followShop, { immediate: true })
}
