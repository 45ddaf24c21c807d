/** @unused A second editor of message templates, which works in a window and marks each new message. */
import type { Services } from '../../core/services'
import { creation, installCrmKit, type CrmKit } from '../crmKit'
import type { SmsTemplate, TemplateEntry } from '../crmRecords'
import {
  changedTemplateOf,
  clearForm,
  copyOf,
  newTemplateOf,
  type NewTemplateForm,
  type ShownTemplate
} from './templateRules'

export interface TemplateWindowScreen extends CrmKit, NewTemplateForm {
  /** What the window shows: the edited template, or the form for a new one, with or without a mode. */
  view: 'edit' | 'newWithMode' | 'new'
  templateModes: string[]
  /** Only for the picker: it is not sent. */
  templateMode?: string
  edited?: ShownTemplate & { pending?: boolean; isCreate?: boolean }
  selectedType(template: SmsTemplate): void
  addNew(template: { isCreate?: boolean }): void
  openNewModal(template: SmsTemplate): void
  openNewMode(): void
  creatNewTmplate(): void
  closeWindow(): void
  create(): Promise<void>
  createTemplate(template: Omit<SmsTemplate, '_id'>): Promise<void>
  updateTemplate(template: EditedTemplate, isDelete?: boolean): Promise<void>
  deleteMessage(template: EditedTemplate, position: number): Promise<void>
  deleteTemplate(template: SmsTemplate): Promise<void>
}

type EditedTemplate = NonNullable<TemplateWindowScreen['edited']>

const ASK_FOR_APPROVAL = 'Reach Out To Tendrik Team for Approval'

const asUnapproved = (entry: TemplateEntry) => ({ ...entry, bApproved: false, modifiedTs: String(Date.now()) })

export function newCrmTemplateCntrls(screen: TemplateWindowScreen, services: Services): void {
  const { campaignServerApis: server, campaignSvc, modalViews } = services
  installCrmKit(screen, services)
  const modal = modalViews.create('Promo/modal/createCrmTemplate', screen)

  function open(view: TemplateWindowScreen['view'], template?: SmsTemplate): void {
    if (modal.isShown) return
    screen.view = view
    if (template) screen.selectedType(template)
    modal.show()
  }

  function isTaken(name: string): boolean {
    const known = [...campaignSvc.getCrmTemplates(), ...campaignSvc.getPmTemplates()]
    return known.some(template => template.name.toLowerCase() === name.toLowerCase())
  }

  function withMarks(template: SmsTemplate): SmsTemplate {
    const stored = campaignSvc.getCrmTemplateByDocId(template._id, template.iPendingCount === undefined)
    const isKnown = ({ message }: TemplateEntry) => stored?.templates.some(entry => entry.message === message)
    return { ...template, templates: template.templates.map(entry => (isKnown(entry) ? entry : asUnapproved(entry))) }
  }

  const members: Omit<TemplateWindowScreen, keyof CrmKit> = {
    view: 'new',
    templateModes: ['SMS', 'E-mail', 'sms & e-mail'],
    selectedType: template => void (screen.edited = copyOf(template)),
    addNew: template => void (template.isCreate = true),
    openNewModal: template => open('edit', template),
    openNewMode: () => open('newWithMode'),
    creatNewTmplate: () => open('new'),
    closeWindow: modal.hide,
    async create() {
      const template = newTemplateOf(screen)
      if (!template) return
      if (isTaken(template.name)) return screen.showPopUp('Template Already exist with same name ', 'Error')
      screen.closeWindow()
      await screen.createTemplate(template)
    },
    createTemplate: template =>
      screen.send({
        creates: creation('The template', campaignSvc.getPmTemplates, ({ name }) => name === template.name.trim()),
        call: () => server.crmTemplateApi({ ...template, templates: template.templates.map(asUnapproved) }),
        accepted() {
          clearForm(screen)
          screen.showPopUp(ASK_FOR_APPROVAL, 'Success')
        }
      }),
    async updateTemplate(template, isDelete) {
      if (!template.name) return screen.showPopUp('Template Name Cannot be Empty')
      await screen.send({
        call: () => server.crmTemplateApi(withMarks(changedTemplateOf(template))).finally(screen.closeWindow),
        accepted() {
          template.pending = true
          if (isDelete) screen.showPopUp('Template deleted')
          else screen.showPopUp(ASK_FOR_APPROVAL, 'Success')
        }
      })
    },
    deleteMessage(template, position) {
      template.templates.splice(position, 1)
      return screen.updateTemplate(template, true)
    },
    deleteTemplate: template =>
      screen.showConfirm(() =>
        screen.send({
          call: () => server.crmTemplateApi({ ...changedTemplateOf(template), _deleted: true }),
          accepted: screen.closeWindow
        })
      )
  }
  Object.assign(screen, members)
}
