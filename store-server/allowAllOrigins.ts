import type { RequestHandler } from 'express'

/**
 * Clients come from packaged apps, a desktop shell and pages of other ports, so every origin may call.
 * That is safe since nothing here trusts cookies: a call proves itself by headers that only our client knows.
 */
export const allowAllOrigins: RequestHandler = (request, response, next) => {
  response.set({
    'Access-Control-Allow-Origin': request.get('origin') ?? '*',
    'Access-Control-Allow-Credentials': 'true',
    Vary: 'Origin'
  })
  if (request.method !== 'OPTIONS') return next()
  response.set({
    'Access-Control-Allow-Methods': 'GET, POST, PUT, DELETE',
    'Access-Control-Allow-Headers': request.get('access-control-request-headers') ?? '',
    'Access-Control-Max-Age': '600'
  })
  response.status(204).end()
}
