/** Server and database addresses as people type them: "192.168.1.20:3000". */
export interface TypedAddress {
  host: string
  port: string
}

const MAX_PORT = 65_535

/** Nothing when the text is no address with a port. */
export function typedAddress(text: string): TypedAddress | undefined {
  const [, host, port] = /^([a-z\d](?:[a-z\d.-]*[a-z\d])?):(\d+)$/i.exec(text.trim()) ?? []
  if (!host || !port || Number(port) < 1 || Number(port) > MAX_PORT) return undefined
  return { host, port }
}
