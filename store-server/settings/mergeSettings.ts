import { isDeepStrictEqual } from 'node:util'
import type { SettingsDocument } from './defaultSettings'

type Sections = Record<string, unknown>
type SentSettings = Sections & Partial<Pick<SettingsDocument, 'terminals'>>

/**
 * The settings to store when a terminal saves its copy. `base` is the revision that the copy was made from:
 * only what the terminal changed since then is taken, so that a save made elsewhere in the meantime survives.
 * Terminals change their own overrides independently, so these are compared one by one.
 */
export function mergeSettings(stored: SettingsDocument, base: SettingsDocument, sent: SentSettings): SettingsDocument {
  return {
    ...(mergeChanges(stored, base, sent) as SettingsDocument),
    terminals: mergeTerminals(stored, base, sent),
    _id: stored._id
  }
}

function mergeTerminals(
  stored: SettingsDocument,
  base: SettingsDocument,
  sent: SentSettings
): SettingsDocument['terminals'] {
  const names = Object.keys({ ...stored.terminals, ...sent.terminals })
  return Object.fromEntries(
    names.map(name => [name, mergeChanges(stored.terminals[name], base.terminals[name], sent.terminals?.[name])])
  )
}

/** A section that the copy lacks is kept: no screen deletes one. */
function mergeChanges(stored: Sections = {}, base: Sections = {}, sent: Sections = {}): Sections {
  const changed = Object.entries(sent).filter(([name, section]) => !isDeepStrictEqual(section, base[name]))
  return { ...stored, ...Object.fromEntries(changed) }
}
