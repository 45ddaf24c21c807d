/** The quantity that is charged, with all its decimals: only the crumbs of binary arithmetic go. */
export const quantityText = (quantity: number): string => String(Number(quantity.toFixed(6)))
