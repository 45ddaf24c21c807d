/**
 * Attributes and their values. A removed value keeps its key and name, since batches refer to
 * it: adding it anew, or renaming another one to it, brings it back.
 */
import type { Services } from '../../core/services'
import type { CommonValidationKit } from '../../common/screenKit'
import { overPresent } from '../../store-link/databases/presentData'
import type { VariantDocument, VariantValue } from '../masterDocuments'
import type { FamilyRequests } from './familyRequests'
import type { FamilyForms } from './forms'

export interface AttributeMembers {
  /** The value in edit: its attribute's name, "_" and its position. */
  enableAttrEditIndex: string
  addAttributeValues(value: string): void
  removeAttributeValues(position: number): void
  createVaraint(attribute: FamilyForms['addAttributeStruct']): void
  enableAttrEdit(key: string): void
  addNewAttribute(attribute: VariantDocument, value: string): void
  /** The position is that in the document, where removed values count. */
  editAttribute(attribute: VariantDocument, position: number, value: string): void
  deleteVariant(attribute: VariantDocument): void
}

/** The store server numbers the value under this key. */
const NEW_VALUE = 'new0'

export function installAttributes(
  screen: AttributeMembers & FamilyForms & CommonValidationKit,
  services: Services,
  { server, add }: FamilyRequests
): void {
  const { utilsSvc } = services

  /** Puts the text under the key, unless the attribute has it already. */
  function setValue(attribute: VariantDocument, key: string, text: string, refusal: string): void {
    if (!text) return
    screen.enableAttrEdit('')
    const [opened, changed] = [utilsSvc.clone(attribute), utilsSvc.clone(attribute)]
    const [knownKey, known] = valueNamed(changed, text)
    if (known && !known.deleted) return screen.showAlertPopup('', refusal)
    changed.values[knownKey ?? key] = { name: text }
    // The last value may not have come back to the list yet.
    void screen.runAlone(async () =>
      server.updateVariant(await overPresent(services, { id: opened._id }, opened, changed))
    )
  }

  const members: AttributeMembers = {
    enableAttrEditIndex: '',
    addAttributeValues(value) {
      if (screen.attributeValues.includes(value)) screen.handleError(`${value} already exist`)
      else screen.attributeValues.push(value)
    },
    removeAttributeValues: position => void screen.attributeValues.splice(position, 1),
    createVaraint({ name }) {
      const values = screen.attributeValues.map(value => ({ name: value }))
      void add('attributes', { name, values }, server.createVaraint)
    },
    enableAttrEdit: key => void (screen.enableAttrEditIndex = key),
    addNewAttribute: (attribute, value) => setValue(attribute, NEW_VALUE, value, `${value} already exist`),
    editAttribute: (attribute, position, value) =>
      setValue(attribute, Object.keys(attribute.values)[position], value, 'Already Exist'),
    deleteVariant({ id }) {
      screen.enableAttrEdit('')
      void screen.runAlone(() => server.deleteVariant({ id }))
    }
  }
  Object.assign(screen, members)
}

const valueNamed = ({ values }: VariantDocument, text: string): [string, VariantValue] | [] =>
  Object.entries(values).find(([, { name }]) => name === text) ?? []
