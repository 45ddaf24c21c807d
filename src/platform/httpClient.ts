/** The one HTTP client. Every request of the system passes timestampMarker. */
import axios, { type AxiosInstance } from 'axios'
import type { Services } from '../core/services'

export type {
  AxiosAdapter as SendRequest,
  AxiosError as HttpFailure,
  AxiosResponse as HttpReply,
  InternalAxiosRequestConfig as HttpRequest
} from 'axios'

declare module 'axios' {
  interface AxiosRequestConfig {
    /** It runs beside the user's work: no sign of waiting is shown. */
    isQuiet?: boolean
    /** Needed for a GET that changes something: other verbs are taken to write. */
    writes?: boolean
  }
}

export function httpClient(services: Services): AxiosInstance {
  const client = axios.create({ withCredentials: true, paramsSerializer: queryText })
  client.defaults.headers.delete['Content-Type'] = 'application/json;charset=utf-8'
  client.defaults.adapter = services.timestampMarker.around(axios.getAdapter(client.defaults.adapter))
  return client
}

/** As the store server reads a query: by name, a list as one parameter an element, a record as JSON. */
export function queryText(parameters: Record<string, unknown>): string {
  return Object.keys(parameters)
    .sort()
    .flatMap(name =>
      [parameters[name]]
        .flat()
        .filter(value => value !== undefined && value !== null)
        .map(value => `${encodeURIComponent(name)}=${encodeURIComponent(valueText(value))}`)
    )
    .join('&')
}

function valueText(value: unknown): string {
  if (value instanceof Date) return value.toISOString()
  return typeof value === 'string' ? value : JSON.stringify(value)
}
