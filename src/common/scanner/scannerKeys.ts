/**
 * Tells a scanner's keys from a hand's: both come as key presses. A scanner is faster, and it lets go of each key
 * before it presses the next one. At that speed no hand does: its fingers overlap.
 */

/** Slow scanners, at the end of a wireless link, need up to this between two keys. */
export const LONGEST_GAP_MS = 50
/** A hand may type a single figure and Enter nearly as fast as that. */
const LONGEST_GAP_OF_SHORT_CODE_MS = 30
const SHORT_CODE_LENGTH = 3

const MODIFIERS = ['Shift', 'CapsLock', 'Control', 'Alt', 'AltGraph']
/** Scanners are set to end with one of them. */
const ENDS = ['Enter', 'Tab']

interface Press {
  /** The key begins something new. */
  isFirst: boolean
  /** The code that this key has ended. It is empty for the second of two ends: some scanners send both. */
  code?: string
}

export interface ScannerKeys {
  press(event: KeyboardEvent): Press
  release(event: KeyboardEvent): void
}

export const isCharacter = ({ altKey, ctrlKey, key = '', metaKey }: KeyboardEvent) =>
  key.length === 1 && !altKey && !ctrlKey && !metaKey

export function scannerKeys(): ScannerKeys {
  let code = ''
  let longestGap = 0
  let isCodeOver = false
  let last = { code: '', isReleased: true, timeStamp: -Infinity }

  function begin(): void {
    code = ''
    longestGap = 0
    isCodeOver = false
  }

  const isScan = () =>
    isCodeOver || code.length > SHORT_CODE_LENGTH || (code !== '' && longestGap < LONGEST_GAP_OF_SHORT_CODE_MS)

  return {
    press(event) {
      const isEnd = ENDS.includes(event.key)
      const gap = event.timeStamp - last.timeStamp
      if (MODIFIERS.includes(event.key)) {
        last.timeStamp = event.timeStamp
        return { isFirst: false }
      }
      const isFirst = gap >= LONGEST_GAP_MS || !last.isReleased || event.repeat || (isCodeOver && !isEnd)
      if (isFirst) begin()
      else longestGap = Math.max(longestGap, gap)
      last = { code: event.code, isReleased: false, timeStamp: event.timeStamp }

      if (isEnd && isScan()) {
        const ended = code
        begin()
        isCodeOver = true
        return { isFirst, code: ended }
      }
      if (isCharacter(event)) code += event.key
      return { isFirst }
    },
    release: ({ code: key }) => void (last.isReleased ||= key === last.code)
  }
}
