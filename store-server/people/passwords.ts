import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import type { StoredDocument } from '../documents'
import type { DocumentStore } from '../documentStore'

const deriveKey = promisify<string, string, number, Buffer>(scrypt)
const HASH_BYTES = 32

/** Kept in the secrets, which no client can reach: employee documents are copied to every device. */
export interface PasswordDocument extends StoredDocument {
  salt: string
  hash: string
}

export const passwordId = (userName: string) => `password_${userName}`

/** Takes equally long wherever the texts differ, so that its time tells nothing. */
const isSame = (one: string, other: string) =>
  timingSafeEqual(new TextEncoder().encode(one), new TextEncoder().encode(other))

const hashOf = async (password: string, salt: string) => (await deriveKey(password, salt, HASH_BYTES)).toString('hex')

export async function passwordDocument(userName: string, password: string): Promise<PasswordDocument> {
  const salt = randomBytes(16).toString('hex')
  return { _id: passwordId(userName), salt, hash: await hashOf(password, salt) }
}

export async function isPassword(secrets: DocumentStore, userName: string, password: string): Promise<boolean> {
  const stored = await secrets.get<PasswordDocument>(passwordId(userName))
  if (!stored) return false
  return isSame(await hashOf(password, stored.salt), stored.hash)
}

export function removePassword(secrets: DocumentStore, userName: string): void {
  secrets.remove(passwordId(userName))
}
