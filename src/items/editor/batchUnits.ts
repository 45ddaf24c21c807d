/** The serialised units that come into a stored batch or leave it. Each batch keeps its own lists until it is saved. */
import { reactive } from 'vue'
import { isSerialised } from '../../catalogue/stockedUnits'
import type { Services } from '../../core/services'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonUtils, UniqueDetails } from '../../common/screenKit'
import type { ShownBatch } from './records'
import { afterDropping, mayBeNewStock, unitOf, type SerialEntryHost, type TypedUnit } from './serialEntry'

interface UnitChanges {
  newAddedIMEInumbers4Batch: UniqueDetails[]
  newRemovedIMEInumbers4Batch: UniqueDetails[]
  /** Where each of the removed units stands in its batch. */
  removedIndex: number[]
}

/** Its three lists are those of the batch that was opened last. */
export interface BatchUnitsKit extends UnitChanges {
  batch2Update?: ShownBatch
  /** Of the batch's row, where the entry was opened to change it. */
  batchIndex?: number
  thisBatchId: string
  stockImeiModal?: ModalView
  /** True while the details only show the stock. Then the window lists the units, and none can be added or removed. */
  itemDetails: boolean

  unitChangesOf(stockKey: string): UnitChanges
  clearUnitChanges(): void
  openStockUpdateIMEINumberModal(batch?: ShownBatch, position?: number, onlyLists?: boolean): Promise<void>
  updateStockRemoveIMEI(unit: UniqueDetails, positionInBatch: number): void
  removeIMEINumberFromRemovedList(position: number): void
  updateStockAddIMEI(typed: TypedUnit): Promise<void>
  updateStockAfterIMEIValidation(typed: TypedUnit): void
  /** @unused */
  updateStockRemoveAddedIMEI(position: number): void
  finishStockUpdateUniqueNumbers(): void
  confirmCloseStockUpdateUniqueDetails(): void
  closeStockUpdateIMEIModal(): void
}

export type BatchUnitsHost = SerialEntryHost & BatchUnitsKit

const noChanges = (): UnitChanges =>
  reactive({ newAddedIMEInumbers4Batch: [], newRemovedIMEInumbers4Batch: [], removedIndex: [] })

export function installBatchUnits(screen: BatchUnitsHost, commonUtils: CommonUtils, services: Services): void {
  const changes = new Map<string, UnitChanges>()
  const rowInHand = () => (screen.batchIndex === undefined ? undefined : screen.myItem.batches?.[screen.batchIndex])

  function allBatches(): ShownBatch[] {
    const { batches } = screen.myItem
    return batches?.length ? batches : [screen.batch2Update ?? []].flat()
  }

  const members: BatchUnitsKit = {
    ...noChanges(),
    thisBatchId: '',
    itemDetails: false,

    unitChangesOf(stockKey) {
      const ofBatch = changes.get(stockKey) ?? noChanges()
      changes.set(stockKey, ofBatch)
      return ofBatch
    },
    clearUnitChanges() {
      changes.clear()
      Object.assign(screen, noChanges())
      for (const batch of screen.myItem.batches ?? []) batch.addedQty = batch.removerQty = 0
    },
    async openStockUpdateIMEINumberModal(batch = screen.myItem.batches?.[0], position, onlyLists) {
      if (!batch) return
      Object.assign(screen, screen.unitChangesOf(batch.stockKey))
      screen.batch2Update = services.utilsSvc.clone(batch)
      screen.batchIndex = position
      screen.itemDetails = onlyLists ?? screen.itemDetails
      screen.thisBatchId = (screen.myItem.hasBatchNumber && batch.batchId) || ''
      screen.addIMEINumber(screen.myItem.imeiCount)
      if (!isSerialised(screen.myItem)) return
      const template = 'Common/stockUpdateUniqueForm'
      screen.stockImeiModal = await commonUtils.createModalInstance(template, '', screen, screen.stockImeiModal)
    },
    updateStockRemoveIMEI(unit, positionInBatch) {
      screen.removedIndex.push(positionInBatch)
      screen.newRemovedIMEInumbers4Batch.push(unit)
    },
    removeIMEINumberFromRemovedList(position) {
      screen.removedIndex.splice(position, 1)
      screen.newRemovedIMEInumbers4Batch.splice(position, 1)
    },
    updateStockAddIMEI: typed =>
      screen.validateUniqueDetails(typed, screen.myItem.imeiCount ?? 0, screen.updateStockAfterIMEIValidation),
    updateStockAfterIMEIValidation(typed) {
      const unit = unitOf(typed)
      const lists = [screen.newAddedIMEInumbers4Batch, ...allBatches().map(batch => batch.uniqueDetails)]
      const { itemExists, message } = services.commonControllerValidationSvc.checkIfDuplicateItemEntry(unit, ...lists)
      if (itemExists) return screen.showErrorPopUp(message)
      screen.newAddedIMEInumbers4Batch.push(unit)
      screen.clearUnit(typed)
    },
    updateStockRemoveAddedIMEI(position) {
      screen.newAddedIMEInumbers4Batch.splice(position, 1)
      const row = rowInHand()
      if (row?.addedQty) row.addedQty--
    },
    finishStockUpdateUniqueNumbers() {
      const added = screen.newAddedIMEInumbers4Batch
      if (!added.length) return screen.closeStockUpdateIMEIModal()
      screen.validateUniqueNumberEntries(added, false, async () => {
        if (allBatches().some(batch => screen.checkIfDuplicateUID(added, [batch]))) return
        if (await mayBeNewStock(screen, services, added)) screen.closeStockUpdateIMEIModal()
      })
    },
    confirmCloseStockUpdateUniqueDetails: () =>
      afterDropping(screen, screen.newAddedIMEInumbers4Batch, screen.closeStockUpdateIMEIModal),
    closeStockUpdateIMEIModal() {
      screen.addIMEINumber(0)
      const row = rowInHand()
      if (row) {
        row.addedQty = screen.newAddedIMEInumbers4Batch.length
        row.removerQty = screen.newRemovedIMEInumbers4Batch.length
      }
      screen.stockImeiModal?.remove()
    }
  }
  Object.assign(screen, members)
}
