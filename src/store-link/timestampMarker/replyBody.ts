/** What a request or reply says, as long as it is still text; nothing when it is no JSON. */
export function bodyOf<Body>(data: unknown): Body | undefined {
  if (typeof data !== 'string') return undefined
  try {
    return JSON.parse(data) as Body
  } catch {
    return undefined
  }
}
