/** What is typed in an item's details and not saved yet, and the questions before it is lost. */
import type { Services } from '../../core/services'
import { asText } from '../../common/asText'
import { CHANGES_WILL_GO } from '../../common/screenKit/popupKit'
import type { ItemEditorKit } from '../itemsCommonDataSvc'

export interface UnsavedEditsKit {
  /** The close control of the details; in the batch view it only leads back to them. */
  leaveItemDetails(): Promise<void>
  /**
   * Each save closes the details but sends only the item, or only the batch at this position.
   * False when somebody wants to keep what is typed elsewhere.
   */
  maySaveOnly(part: 'item' | number): Promise<boolean>
}

type Host = ItemEditorKit & UnsavedEditsKit

const OTHER_CHANGES_WILL_GO = 'Only this is saved. You will lose your other changes, Do you want to proceed'

export function installUnsavedEdits(screen: Host, { utilsSvc }: Services): void {
  const { createItemDetailsModalInstance } = screen
  let partsAsOpened: Record<string, string> = {}

  function parts(): Record<string, string> {
    const { batches = [], batch: _inTurn, ...item } = screen.myItem
    const ofBatches = batches.map((batch, position) => [position, asText(batch)] as const)
    return { item: asText(item, screen.purchaseTaxes, screen.salesTaxes), ...Object.fromEntries(ofBatches) }
  }

  const changedParts = () => Object.entries(parts()).flatMap(([name, now]) => (now === partsAsOpened[name] ? [] : name))
  /** While a save is under way nobody can tell what would be lost: its answer closes the window or keeps it. */
  const mayLose = async (isChanged: boolean, text = CHANGES_WILL_GO) =>
    !screen.elementAddCall && (!isChanged || screen.confirmLoss(text, 'Warning'))

  /**
   * The item's own "Submit" does not send the prices of a batch. So prices that were not saved are put back, and nobody
   * takes them for saved.
   */
  async function leaveBatch(position: number): Promise<void> {
    const [batch, asOpened] = [screen.myItem.batches?.[position], screen.itemAsOpened.batches?.[position]]
    if (!(await mayLose(asText(batch?.unitsInfo) !== asText(asOpened?.unitsInfo)))) return
    if (batch && asOpened) batch.unitsInfo = utilsSvc.clone(asOpened.unitsInfo)
    screen.includeBatch()
  }

  const members: UnsavedEditsKit & Pick<Host, 'createItemDetailsModalInstance'> = {
    createItemDetailsModalInstance() {
      partsAsOpened = parts()
      return createItemDetailsModalInstance()
    },
    async leaveItemDetails() {
      if (screen.batchMode) await leaveBatch(Number(screen.viewBatchByIndex))
      else if (await mayLose(changedParts().length > 0)) screen.closeItemDetails()
    },
    maySaveOnly: part =>
      mayLose(
        changedParts().some(name => name !== String(part)),
        OTHER_CHANGES_WILL_GO
      )
  }
  Object.assign(screen, members)
}
