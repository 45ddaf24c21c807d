/** What the two editors of message templates share. */
import type { CrmKit } from '../crmKit'
import type { SmsTemplate, TemplateEntry } from '../crmRecords'

/** These come from the store server: none can be created, renamed or deleted. */
export const DEFAULT_TYPES = ['Birthday', 'Anniversary', 'BBC', 'Custom']

export interface NewTemplateForm {
  templateType?: string
  message?: string
}

/** A copy in an editor's hands. */
export interface ShownTemplate extends SmsTemplate {
  isEdit?: boolean
  /** A message that is being added. */
  newTemplate?: string
}

/** What to send for the form; nothing when it is refused, which it says. */
export function newTemplateOf(screen: CrmKit & NewTemplateForm): Omit<SmsTemplate, '_id'> | void {
  const { templateType: name, message } = screen
  if (!name || !message) return screen.showPopUp('Please enter template name & message', 'Warning')
  if (DEFAULT_TYPES.includes(name))
    return screen.showPopUp('Cannot create default types please update the existing', 'Error')
  return { name, templates: [{ message }] }
}

export function clearForm(form: NewTemplateForm): void {
  form.templateType = form.message = ''
}

/** What to send for an edited template: with the message that was being added, and without empty ones. */
export function changedTemplateOf({ isEdit: _isEdit, newTemplate = '', ...template }: ShownTemplate): SmsTemplate {
  const entries: TemplateEntry[] = [...template.templates, { message: newTemplate }]
  return { ...template, templates: entries.filter(({ message }) => message) }
}

export const copyOf = (template: SmsTemplate): ShownTemplate => ({
  ...template,
  templates: (template.templates ?? []).map(entry => ({ ...entry }))
})
