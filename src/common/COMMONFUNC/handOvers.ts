/** Values that one screen leaves for the next. Each stays until it is set again. */

/* eslint-disable @typescript-eslint/no-empty-object-type -- the production screens declare their fields */
/** A prepared item with its recipe. */
export interface BillOfMaterials {}
/** A prepared item, and how much of it a plan makes. */
export interface ChosenBom {}
/* eslint-enable @typescript-eslint/no-empty-object-type */

export interface HandOvers {
  setSelectedBom(bom?: BillOfMaterials): void
  getSelectedBom(): BillOfMaterials | undefined
  setSelectedBomListForPP(boms?: ChosenBom[] | null): void
  getSelectedBomListForPP(): ChosenBom[] | null | undefined
}

export function handOvers(): HandOvers {
  const [setSelectedBom, getSelectedBom] = holder<BillOfMaterials>()
  const [setSelectedBomListForPP, getSelectedBomListForPP] = holder<ChosenBom[] | null>()
  return { setSelectedBom, getSelectedBom, setSelectedBomListForPP, getSelectedBomListForPP }
}

function holder<Value>(): [(value?: Value) => void, () => Value | undefined] {
  let held: Value | undefined
  return [value => void (held = value), () => held]
}
