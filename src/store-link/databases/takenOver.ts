/**
 * A copy of a document that was just read; the one read is emptied. A browser holds the result of each
 * database request until its next full garbage collection. Of thousands of documents it would carry all
 * their parts, and all that is parsed into them, through the collections before that, and stall the screen.
 */
export function takenOver<Doc extends object>(read: Doc): Doc {
  const copy = { ...read }
  const held: Partial<Doc> = read
  for (const name in held) held[name] = undefined
  return copy
}
