import type { EmployeeDocument, PermissionMap } from './documents'

/**
 * What the server holds for a session between calls, such as the sale in progress. Each feature adds
 * its own member with `declare module`. A refused call leaves it as it was, so change it freely.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface SessionState {}

export interface Session {
  id: string
  user: EmployeeDocument
  permissions: PermissionMap
  state: Partial<SessionState>
}
