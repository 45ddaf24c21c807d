/**
 * The texts of all items, joined in blocks. A scanned code stands in one block, and a look into a
 * block costs far less than one into each of its items, which lie all over the memory.
 */
import type { ItemCollection } from '../itemRecords'

export interface TextBlocks {
  /** The position itself, or a later one where no item before that can hold the word. */
  skipTo(word: string, position: number): number
  /** The item at this position is about to change, come or go. */
  forgetFrom(position: number): void
}

const BLOCK_SIZE = 200

export function textBlocks(items: ItemCollection): TextBlocks {
  /** Made when a search first gets that far. */
  const blocks: string[] = []

  const blockAt = (start: number) =>
    (blocks[start / BLOCK_SIZE] ??= items.list
      .slice(start, start + BLOCK_SIZE)
      .map(({ searchText, uniqueItemCode }) => `${searchText}\n${String(uniqueItemCode ?? '').toLowerCase()}`)
      .join('\n'))

  return {
    skipTo(word, position) {
      if (!word || position % BLOCK_SIZE) return position
      const { length } = items.list
      while (position < length && !blockAt(position).includes(word)) position += BLOCK_SIZE
      return position
    },
    forgetFrom: position => void blocks.splice(Math.floor(position / BLOCK_SIZE))
  }
}
