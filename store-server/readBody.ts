/**
 * How much is read of what a client sends. All tills wait while a long text is taken apart, and a few of the longest at
 * once would fill the memory.
 */
import express, { type Request, type RequestHandler } from 'express'
import { inTurn } from '../src/core/inTurn'
import { refuse } from './refusal'
import { mayMake, refuseRight, type RestCall } from './restCalls'
import { sessionEnded } from './sessions'
import type { Shop } from './shop'

const MB = 2 ** 20
/** Enough for a name and a password. */
const MOST_OF_GUESTS = MB / 10
/** Enough for any form. */
const MOST_OF_A_FORM = MB
/** Enough for the customers of a big shop. */
const MOST = 10 * MB

export function readBody({ databases, sessions }: Shop, callOf: (request: Request) => RestCall): RequestHandler {
  const readGuests = express.json({ limit: MOST_OF_GUESTS })
  const readForm = express.json({ limit: MOST_OF_A_FORM })
  const read = express.json({ limit: MOST })
  const afterTheLast = inTurn()

  /** Files, pictures and long lists: one after another, and only from who may make the call. */
  async function readMuch(length: number, ...[request, response, next]: Parameters<RequestHandler>): Promise<void> {
    const call = callOf(request)
    const session = await sessions.open(sessionOf(request), databases.stage('_users'))
    if (!mayMake(call, session.permissions)) refuseRight(session)
    if (!call.takesMuch || length > MOST) refuse('This is more than the server takes at once.', 413)
    await afterTheLast(async () => {
      if (request.socket.destroyed) return
      const answered = new Promise(resolve => response.on('close', resolve))
      read(request, response, next)
      await answered
    })
  }

  return (request, response, next) => {
    const length = Number(request.get('content-length') ?? 0)
    if (!sessions.isOpen(sessionOf(request)))
      // A form may send more, and had a login when it was opened.
      readGuests(request, response, (error?: { status?: number }) =>
        next(error?.status === 413 ? sessionEnded() : error)
      )
    else if (length > MOST_OF_A_FORM) readMuch(length, request, response, next).catch(next)
    else readForm(request, response, next)
  }
}

const sessionOf = (request: Request) => request.get('mappsessionid')
