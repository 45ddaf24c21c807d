/** The desktop host's own addresses, from which the sweep derives the networks to search. */
import type { Services } from '../core/services'

export interface OwnAddress {
  ip: string
  mac: string
}

export interface PingServersHelperSvc {
  getAllLocalIPS(): OwnAddress[]
}

export function pingServersHelperSvc({ desktopShell, loggerSvc }: Services): PingServersHelperSvc {
  return {
    getAllLocalIPS() {
      const outside = desktopShell.networkAddresses().filter(({ family, internal }) => family === 'IPv4' && !internal)
      for (const { interfaceName, address } of outside) loggerSvc.info(`${interfaceName}: ${address}`)
      return outside.map(({ address, mac }) => ({ ip: address, mac }))
    }
  }
}
