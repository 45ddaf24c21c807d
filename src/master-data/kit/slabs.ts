/** A new tax slab is put together row by row before it is sent. */
import type { FamilyForms } from './forms'
import type { SlabRate } from '../masterDocuments'

export interface SlabMembers {
  /** Lists the typed row; the slab takes its name from the same fields. */
  addSlabDataToTemp(fields: FamilyForms['tempSlabsStruct']): void
  removeTempSlab(position: number): void
}

export function installSlabs(screen: SlabMembers & FamilyForms): void {
  const members: SlabMembers = {
    addSlabDataToTemp({ name = '', taxName = '', rates }) {
      Object.assign(screen.tempSlabData, { name, taxName })
      screen.tempSlabData.rates.push({ ...(rates as SlabRate) })
    },
    removeTempSlab: position => void screen.tempSlabData.rates.splice(position, 1)
  }
  Object.assign(screen, members)
}
