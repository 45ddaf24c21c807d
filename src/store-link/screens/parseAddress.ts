/**
 * Server and database addresses as people type them, "192.168.1.20:3000", without the blanks
 * around them. Nothing when the text is no address with a port.
 */
export function parseAddress(text: string): string | undefined {
  const [address, host, port] = /^([a-z\d](?:[a-z\d.-]*[a-z\d])?):(\d+)$/i.exec(text.trim()) ?? []
  return host && isPort(Number(port)) ? address : undefined
}

const isPort = (port: number) => port >= 1 && port <= 65_535
