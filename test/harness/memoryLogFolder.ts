import type { LogFolder } from '../../src/platform/logFolder'

export interface MemoryLogFolder extends LogFolder {
  /** Text by file name. */
  readonly files: Map<string, string>
}

/** Files are listed as changed in the order in which they were made. */
export function memoryLogFolder(names: string[] = []): MemoryLogFolder {
  const files = new Map(names.map(name => [name, '']))
  return {
    name: 'memory',
    files,
    list: async () => [...files.keys()].map((name, changed) => ({ name, changed })),
    append: async (name, text) => void files.set(name, (files.get(name) ?? '') + text),
    remove: async name => void files.delete(name)
  }
}
