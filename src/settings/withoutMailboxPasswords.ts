/** A copy. Each terminal may have a password of its own, however deep in the settings. */
export function withoutMailboxPasswords<Settings extends object>(settings?: Settings): Partial<Settings> {
  const text = JSON.stringify(settings ?? {}, (name, value: unknown) => (name === 'emailPassword' ? undefined : value))
  return JSON.parse(text) as Partial<Settings>
}
