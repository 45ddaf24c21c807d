/** Values that one screen leaves for the next. Each stays until it is set again. */

/* eslint-disable @typescript-eslint/no-empty-object-type -- the production screens declare their fields */
/** A prepared item with its recipe. */
export interface BillOfMaterials {}
/* eslint-enable @typescript-eslint/no-empty-object-type */

export interface HandOvers {
  setSelectedBom(bom?: BillOfMaterials): void
  getSelectedBom(): BillOfMaterials | undefined
  setSelectedBomListForPP(boms?: BillOfMaterials[] | null): void
  getSelectedBomListForPP(): BillOfMaterials[] | null | undefined
}

export function handOvers(): HandOvers {
  const [setSelectedBom, getSelectedBom] = holder<BillOfMaterials>()
  const [setSelectedBomListForPP, getSelectedBomListForPP] = holder<BillOfMaterials[] | null>()
  return { setSelectedBom, getSelectedBom, setSelectedBomListForPP, getSelectedBomListForPP }
}

function holder<Value>(): [(value?: Value) => void, () => Value | undefined] {
  let held: Value | undefined
  return [value => void (held = value), () => held]
}
