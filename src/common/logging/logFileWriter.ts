/** Writes the lines of one kind, in their order, into one log file after the other. */
import type { LogFolder } from '../../platform/logFolder'
import { consoleLogger } from './consoleLogger'
import { timeStamp } from './logText'

export const LOG_KINDS = ['others', 'info', 'error'] as const
export type LogKind = (typeof LOG_KINDS)[number]

export const LOG_FILE_NAME = /^tk_(others|info|error)_\d{14}\.log$/
export const MAX_FILE_BYTES = 1024 * 1024
export const MAX_WAITING_LINES = 500

export interface LogFileWriter {
  open(): Promise<void>
  /** Waits while there is no open file; when too many lines do, all of them are dropped. */
  add(line: string): void
}

export function logFileWriter(kind: LogKind, folder: LogFolder): LogFileWriter {
  let waiting: string[] = []
  let file: string | undefined
  let fileBytes = 0
  let isWriting = false

  async function startFile(): Promise<void> {
    file = undefined
    const name = `tk_${kind}_${timeStamp()}.log`
    try {
      await folder.append(name, '')
      file = name
      fileBytes = 0
    } catch (error) {
      consoleLogger.error(error)
    }
  }

  async function writeWaiting(): Promise<void> {
    if (isWriting) return
    isWriting = true
    while (file && waiting.length > 0) {
      if (fileBytes > MAX_FILE_BYTES) await startFile()
      else await write(file, nextLines())
    }
    isWriting = false
  }

  /** As many as the file may still take: one long write costs less than many short ones. */
  function nextLines(): string {
    let count = 0
    while (count < waiting.length && fileBytes <= MAX_FILE_BYTES) fileBytes += bytesOf(waiting[count++])
    return waiting.splice(0, count).join('')
  }

  async function write(name: string, text: string): Promise<void> {
    try {
      await folder.append(name, text)
    } catch (error) {
      consoleLogger.error(`Failed file write: ${String(error)}`)
    }
  }

  return {
    async open() {
      await startFile()
      await writeWaiting()
    },
    add(line) {
      waiting.push(line)
      if (file) return void writeWaiting()
      if (waiting.length <= MAX_WAITING_LINES) return
      waiting = []
      consoleLogger.warn(`clearing messages ${LOG_KINDS.indexOf(kind) + 1}`)
    }
  }
}

const bytesOf = (text: string): number => new TextEncoder().encode(text).length
