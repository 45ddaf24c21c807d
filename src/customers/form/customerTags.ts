/** Words by which campaigns choose customers. They are stored with the form. */
import { watch } from 'vue'
import type { Services } from '../../core/services'
import type { CustomerKit } from '../customerControllerCommonSvc'

export interface CustomerTagsKit {
  /** All tags that the shop has given so far. */
  customerTags: readonly string[]
  /** What stands in the box: whoever submits the form means it too. */
  tempTag: { value: string }
  /** False for a tag that the customer has already. */
  addTag(tag: string): boolean
  deleteTag(position: number): void
}

export function installCustomerTags(screen: CustomerKit, services: Services): void {
  const tags = () => (screen.ElementStruct!.tags ??= [])

  const members: CustomerTagsKit = {
    customerTags: services.customerDataSvc.getCustomerTags() ?? [],
    tempTag: { value: '' },
    addTag(typed) {
      const tag = typed.trim()
      const isNew = !tags().includes(tag)
      if (!isNew) screen.showErrorPopUp('Tag already exists', 'Duplicate')
      else if (tag) tags().push(tag)
      return isNew
    },
    deleteTag: position => void tags().splice(position, 1)
  }
  Object.assign(screen, members)
  // Of one customer, and not of the next.
  watch(
    () => screen.ElementStruct,
    () => void (screen.tempTag.value = ''),
    { flush: 'sync' }
  )
}
