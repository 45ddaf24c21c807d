/** The one HTTP client. Every request of the system passes its interceptor. */
import axios, { type AxiosInstance } from 'axios'
import type { Services } from '../app/services'

export type { AxiosError as HttpFailure, AxiosInstance as HttpClient, AxiosResponse as HttpReply, InternalAxiosRequestConfig as HttpRequest } from 'axios'

export function httpClient(services: Services): AxiosInstance {
  const client = axios.create({ withCredentials: true })
  client.defaults.headers.delete['Content-Type'] = 'application/json;charset=utf-8'
  services.timestampMarker.install(client)
  return client
}
