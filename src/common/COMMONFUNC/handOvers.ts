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
  /** Of the cart line whose serial and IMEI numbers are open. No screen leaves one, nor either of the next two. */
  setSelectedCartIndex(index?: number): void
  getSelectedCartIndex(): number | undefined
  /** Of the home delivery in hand. */
  setOrderId(id?: string | number): void
  getOrderId(): string | number | undefined
  /** Whether the restaurant's refinement screen is live. */
  isSetRestaurantRedfinIsLive(isLive?: boolean): void
  isGetRestaurantRedfinIsLive(): boolean | undefined
}

export function handOvers(): HandOvers {
  const [setSelectedBom, getSelectedBom] = holder<BillOfMaterials>()
  const [setSelectedBomListForPP, getSelectedBomListForPP] = holder<ChosenBom[] | null>()
  const [setSelectedCartIndex, getSelectedCartIndex] = holder<number>()
  const [setOrderId, getOrderId] = holder<string | number>()
  const [isSetRestaurantRedfinIsLive, isGetRestaurantRedfinIsLive] = holder<boolean>()
  return {
    setSelectedBom,
    getSelectedBom,
    setSelectedBomListForPP,
    getSelectedBomListForPP,
    setSelectedCartIndex,
    getSelectedCartIndex,
    setOrderId,
    getOrderId,
    isSetRestaurantRedfinIsLive,
    isGetRestaurantRedfinIsLive
  }
}

function holder<Value>(): [(value?: Value) => void, () => Value | undefined] {
  let held: Value | undefined
  return [value => void (held = value), () => held]
}
