/**
 * LevelDB as the books need it. A write is answered only when the disk has it, so that a power cut takes nothing back.
 * One that finds no room leaves a torn end in the database's log, and the next start drops whatever stands behind that:
 * so it is the last one.
 */
import { promisify } from 'node:util'
import leveldown, { type Level } from 'leveldown'
import { Refusal } from './refusal'

export const DISK_FAILED = 'The store server could not write to its disk. Make room there, then start the shop again.'

const LAST_KEY = '\uffff'

export type LevelOnDisk = typeof leveldown & {
  /** The disk gets back what deleted entries took. Others may read and write meanwhile. */
  giveBackSpace(location: string): Promise<void>
}

/** For all databases of one shop: a call may write to several. */
export function levelOnDisk(): LevelOnDisk {
  const books = { hasFailed: false }
  const levels = new Map<string, Level>()

  function open(location: string): Level {
    const level = leveldown(location)
    levels.set(location, level)
    const write = level.batch.bind(level)
    // The index of a view can be made again. It is written in many small parts.
    const isIndex = location.includes('-mrview-')
    const disk = isIndex ? { hasFailed: false } : books
    level.batch = (operations, options, done) => {
      if (disk.hasFailed) return process.nextTick(done, new Refusal(DISK_FAILED))
      write(operations, { ...options, sync: !isIndex }, error => {
        if (!error) return done()
        console.error(error)
        disk.hasFailed = true
        done(new Refusal(DISK_FAILED))
      })
    }
    return level
  }
  return Object.assign(open, {
    destroy: leveldown.destroy,
    async giveBackSpace(location: string) {
      const level = levels.get(location)!
      await promisify(level.compactRange.bind(level))('', LAST_KEY)
    }
  })
}
