import { basicAuthorization } from '../couchInterface'
import type { EmployeeDocument } from '../documents'
import { asText } from '../input'
import { employeeId } from '../people/employees'
import { isPassword } from '../people/passwords'
import { refuse } from '../refusal'
import { refusedCall, type CallContext, type RestCalls } from '../restCalls'
import { guestSession, newSession } from '../sessions'

interface Credentials {
  username?: unknown
  password?: unknown
}

export const login: RestCalls = {
  'login/loginRestApi': {
    verb: 'post',
    noLogin: 'It is the login.',
    async answer(context, { username, password }: Credentials) {
      const user = await authenticate(context, asText(username), asText(password))
      context.session = newSession(user)
      return { sessionID: context.session.id, couchAuth: basicAuthorization(context.shop.couchAccount), user }
    }
  },

  'login/logOutRestApi': {
    verb: 'post',
    noLogin: 'Whoever wants to leave must get out, also of a session that has ended already.',
    answer(context) {
      context.session = guestSession()
    }
  },

  /** Devices compare it with their copy, to notice that the server's data was replaced. */
  'login/getMarkerDoc': {
    verb: 'get',
    async answer({ maindb }) {
      const [marker] = await maindb.list('marker')
      return { id: marker?._id }
    }
  },

  'login/changeAdminPassword': refusedCall('post', 'Change the password on the employees screen.'),
  'login/resetPassword': refusedCall('post', 'Ask the administrator to set a new password on the employees screen.')
}

async function authenticate(
  { users, secrets }: CallContext,
  name: string,
  password: string
): Promise<EmployeeDocument> {
  const user = await users.get<EmployeeDocument>(employeeId(name.toLowerCase()))
  if (user && (await isPassword(secrets, user.name, password))) return user
  return refuse('User name or password is wrong.', 401)
}
