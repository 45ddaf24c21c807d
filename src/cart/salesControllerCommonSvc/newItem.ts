/** Items that the shop does not have yet: to the item editor and back with the new item. */
export interface NewItemKit {
  openNewItemSelect(): void
  /** Adds the item that the editor has brought back. Sales screens call it when they open. */
  addingItemFromSales(): void
}
