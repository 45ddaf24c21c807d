/*
 * Finds an employee by the lower-cased typed name, then checks the password against the hash kept
 * in the secrets.
 */
import type { EmployeeDocument } from '../documents'
import type { CallContext } from '../restCalls'
import { refuse } from '../refusal'
import { employeeId } from './employees'
import { isPassword } from './passwords'

export const employeeNamed = ({ users }: Pick<CallContext, 'users'>, typed: string) =>
  users.get<EmployeeDocument>(employeeId(typed.toLowerCase()))

/** Gives the employee who logs in. */
export async function authenticate(
  stores: Pick<CallContext, 'users' | 'secrets'>,
  name: string,
  password: string
): Promise<EmployeeDocument> {
  const user = await employeeNamed(stores, name)
  // The hash is looked up under the stored name, as the typed one may differ in case.
  if (user && (await isPassword(stores.secrets, user.name, password))) return user
  return refuse('User name or password is wrong.', 401)
}
