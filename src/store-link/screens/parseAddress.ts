/**
 * Server and database addresses as people type them, "192.168.1.20:3000", or as they copy them from a browser or the
 * server's start text, with "http://" and the page. Nothing when the text is no address with a port.
 */
export function parseAddress(text: string): string | undefined {
  const [, host, port] = /^(?:http:\/\/)?([a-z\d](?:[a-z\d.-]*[a-z\d])?):(\d+)(?:\/\S*)?$/i.exec(text.trim()) ?? []
  return host && isPort(Number(port)) ? `${host}:${port}` : undefined
}

const isPort = (port: number) => port >= 1 && port <= 65_535
