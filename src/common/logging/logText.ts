import dayjs from 'dayjs'

/** Local time, in file names and before each line. */
export function timeStamp(): string {
  return dayjs().format('YYYYMMDDHHmmss')
}

/** The message as JSON, also when it refers to itself. */
export function jsonOf(message: unknown): string {
  try {
    return JSON.stringify(message) ?? String(message)
  } catch (error) {
    return JSON.stringify(`A message that can't be written: ${String(error)}`)
  }
}
