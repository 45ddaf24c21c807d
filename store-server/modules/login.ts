import { z } from 'zod'
import { basicAuthorization } from '../couchInterface'
import * as field from '../fields'
import { leftCarts } from '../openCarts'
import { authenticate } from '../people/authenticate'
import { refusedCall, restCall, type RestCalls } from '../restCalls'
import { guestSession, newSession } from '../sessions'

const LOST_CART = {
  unreadable:
    'Another version of this program has written the cart that you left here. It was put aside: please begin it anew.',
  replaced: 'The shop was restored to a backup. What you had in the cart here is gone: please begin it anew.'
}

export const login: RestCalls = {
  'login/loginRestApi': restCall({
    verb: 'post',
    noLogin: 'It is the login.',
    input: z.object({
      username: field.optionalText,
      password: field.optionalText,
      clientId: field.optionalText,
      clientType: field.optionalText
    }),
    async answer(context, { username, password, clientId, clientType }) {
      const user = await authenticate(context, username, password)
      // A desktop client does not name itself; it runs once on its machine.
      const deviceId = clientType === 'DeskTopApp' ? clientId || context.caller : clientId
      const { sessions } = context.shop
      const { left, loss } = await leftCarts(context.maindb, sessions, user.name, deviceId)
      if (left) sessions.endThatOf(left.cartsId)
      context.session = { ...newSession(user), clientType, deviceId, ...left }
      return {
        sessionID: context.session.id,
        couchAuth: basicAuthorization(context.shop.couchAccount),
        user,
        ...(loss && { notice: LOST_CART[loss] })
      }
    }
  }),

  'login/logOutRestApi': restCall({
    verb: 'post',
    noLogin: 'Whoever wants to leave must get out, also of a session that has ended already.',
    answer(context) {
      context.session = guestSession()
    }
  }),

  /** Devices compare it with their copy, to notice that the server's data was replaced. */
  'login/getMarkerDoc': restCall({
    verb: 'get',
    noRight: 'Every device asks it.',
    async answer({ maindb }) {
      const [marker] = await maindb.list('marker')
      return { id: marker?._id }
    }
  }),

  'login/changeAdminPassword': refusedCall('post', 'Change the password on the employees screen.'),
  'login/resetPassword': refusedCall('post', 'Ask the administrator to set a new password on the employees screen.')
}
