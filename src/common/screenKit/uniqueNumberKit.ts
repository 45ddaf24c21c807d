/**
 * The checks that keep serial and IMEI numbers unique, in the order in which a form meets
 * them: while one entry is typed, in the whole batch, and with the store server.
 */
import type { Services } from '../../core/services'
import type { PopupKit } from './popupKit'
import { hasRepeats, repeatText, type HasUniqueDetails, type UniqueDetails } from './uniqueNumbers'

/** An entry being typed: the names of its slots, and the number of each slot under its name. */
export interface ImeiSlots {
  imeiNumbers: string[]
  [slot: `imei${number}`]: unknown
}

export interface UniqueNumberKit {
  /** The typed IMEI numbers of one entry repeat one another. */
  hasDuplicate?: boolean
  checkForDuplicateIMEI(slots: ImeiSlots): void
  checkIfDuplicateIMEI(numbers: readonly (string | number)[]): void
  /** Shows the numbers that occur twice and gives the text; empty when all differ. */
  checkIfDuplicateUID(entries: readonly UniqueDetails[], others?: readonly HasUniqueDetails[]): string
  /** Runs `onFree` when the store server knows none of the numbers. */
  validateUniqueNumberEntries(entries: readonly UniqueDetails[], includeSold: boolean, onFree: () => unknown): void
  validateSingleUniqueNumber(
    number: string,
    isEdit: boolean,
    itemId: string | number | undefined,
    includeSold: boolean
  ): void
}

export function installUniqueNumberKit(screen: UniqueNumberKit & PopupKit, services: Services): void {
  async function isFree(check: Promise<true | string>): Promise<boolean> {
    try {
      const answer = await check
      if (answer !== true) screen.showErrorPopUp(answer)
      return answer === true
    } catch (error) {
      screen.handleError(error)
      return false
    }
  }

  const members: UniqueNumberKit = {
    checkForDuplicateIMEI(slots) {
      const typed = slots.imeiNumbers.map((_name, position) => slots[`imei${position + 1}`])
      screen.checkIfDuplicateIMEI(typed.filter(Boolean) as string[])
    },
    checkIfDuplicateIMEI(numbers) {
      screen.hasDuplicate = hasRepeats(numbers)
      if (screen.hasDuplicate)
        screen.showErrorPopUp('You have entered duplicate IMEI number, enter unique number', 'Warning')
    },
    checkIfDuplicateUID(entries, others) {
      const text = repeatText(entries, others)
      if (text) screen.showErrorPopUp(text, 'Error')
      return text
    },
    async validateUniqueNumberEntries(entries, includeSold, onFree) {
      const check = services.itemsServerApis.validateBulkUniqueDetails({
        uids: [...entries],
        bIncludeSold: includeSold
      })
      if (await isFree(check)) onFree()
    },
    async validateSingleUniqueNumber(number, isEdit, itemId, includeSold) {
      const asked = { uId: number, bEdit: isEdit, item_id: itemId, bIncludeSold: includeSold }
      await isFree(services.itemsServerApis.validateSingleUniqueNumber(asked))
    }
  }
  Object.assign(screen, members)
}
