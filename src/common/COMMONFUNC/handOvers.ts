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
  /** The cart line whose serial and IMEI numbers are open. */
  setSelectedCartIndex(index?: number): void
  getSelectedCartIndex(): number | undefined
  /** The home-delivery order in work. */
  setOrderId(id?: string | number): void
  getOrderId(): string | number | undefined
  isSetRestaurantRedfinIsLive(isLive?: boolean): void
  isGetRestaurantRedfinIsLive(): boolean | undefined
}

export function handOvers(): HandOvers {
  const [setSelectedBom, getSelectedBom] = holder<BillOfMaterials>()
  const [setSelectedBomListForPP, getSelectedBomListForPP] = holder<BillOfMaterials[] | null>()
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
