/**
 * A named terminal may have whole sections of the settings for itself. They stand in the
 * shared document under `terminals`, by terminal name.
 */
import type { SettingsDocument } from './settingsDocument'

type Sections = Record<string, unknown>

/** The settings as this terminal sees them. Without a name they are the shared document itself. */
export function mergedSettings(shared: SettingsDocument, terminalName: string | undefined): SettingsDocument {
  if (!terminalName) return shared
  const copy = structuredClone(shared)
  return Object.assign(copy, copy.terminals?.[terminalName])
}

/**
 * Takes a merged document apart again: the terminal's own sections go back under its name,
 * and the shared ones stay what every other terminal reads.
 */
export function sharedSettings(
  merged: SettingsDocument,
  shared: SettingsDocument,
  terminalName: string
): SettingsDocument {
  const ownSections = Object.keys(shared.terminals?.[terminalName] ?? {})
  if (!ownSections.length) return merged
  const [mine, theirs] = [merged as Sections, shared as Sections]
  const own = Object.fromEntries(ownSections.map(section => [section, mine[section]]))
  const common = Object.fromEntries(ownSections.map(section => [section, theirs[section]]))
  return { ...merged, ...common, terminals: { ...merged.terminals, [terminalName]: own } }
}
