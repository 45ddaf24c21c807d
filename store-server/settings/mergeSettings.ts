import { withDifference } from '../../src/common/withDifference'
import type { SettingsDocument } from './defaultSettings'

type SentSettings = Record<string, unknown> & Partial<Pick<SettingsDocument, 'terminals'>>

/**
 * The settings to store when a terminal saves its copy. `base` is the revision that the copy was made from:
 * only what the terminal changed since then is taken, so that a save made elsewhere in the meantime survives.
 * A section that the copy lacks is kept: no screen deletes one.
 */
export function mergeSettings(stored: SettingsDocument, base: SettingsDocument, sent: SentSettings): SettingsDocument {
  const edited = { ...base, ...sent, terminals: { ...base.terminals, ...sent.terminals } }
  return { ...withDifference(stored, base, edited), _id: stored._id }
}
