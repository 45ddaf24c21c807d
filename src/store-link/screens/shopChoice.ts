import type { ServerChoice, TendrikServerConfig } from '../serverRecords'

/** What the server screen can choose: a found server, the record of a remembered one, a typed address. */
export type ShopChoice = ServerChoice & Pick<Partial<TendrikServerConfig>, 'locationName' | 'applicationSettings'>

/** Name of the shop. Remembered records carry it in their settings only. */
export function shopNameOf({ locationName, applicationSettings }: ShopChoice): string | undefined {
  return locationName || applicationSettings?.locationName?.value
}
