/** The one HTTP client. Every request of the system passes timestampMarker. */
import axios, { type AxiosInstance } from 'axios'
import type { Services } from '../core/services'

export type {
  AxiosAdapter as SendRequest,
  AxiosError as HttpFailure,
  AxiosResponse as HttpReply,
  InternalAxiosRequestConfig as HttpRequest
} from 'axios'

export function httpClient(services: Services): AxiosInstance {
  const client = axios.create({ withCredentials: true })
  client.defaults.headers.delete['Content-Type'] = 'application/json;charset=utf-8'
  client.defaults.adapter = services.timestampMarker.around(axios.getAdapter(client.defaults.adapter))
  return client
}
