import type { Databases } from '../databases'
import type { DatabaseName, DocumentsByDatabase, EmployeeDocument, StoredDocument } from '../documents'
import { isSameContent } from '../documentStore'
import { passwordDocument } from '../people/passwords'
import type { ShopDescription } from '../shop'
import { baseDocuments } from './baseDocuments'
import { designDocuments } from './designDocuments'
import { stateCodes } from './stateCodes'

/** Makes an empty server a working shop; `further` documents replace basic ones with the same id. */
export async function fillShop(
  databases: Databases,
  shop: ShopDescription,
  further: DocumentsByDatabase = {}
): Promise<void> {
  await updateProgramDocuments(databases)
  await writeDocuments(databases, baseDocuments(shop))
  await writeDocuments(databases, further)
}

/** All that clients copy of a shop without any data. */
export function emptyShop(shop: ShopDescription): Record<DatabaseName, StoredDocument[]> {
  const { maindb = [], coredb = [], licencedb = [], _users = [] } = baseDocuments(shop)
  return { maindb: [...designDocuments, ...maindb], coredb: [stateCodes, ...coredb], licencedb, _users }
}

/** Documents that belong to the program rather than to the shop: a newer program brings newer ones. */
export async function updateProgramDocuments(databases: Databases): Promise<void> {
  const differs = (document: StoredDocument, stored?: StoredDocument) => !isSameContent(document, stored)
  await writeWhere(databases, 'maindb', designDocuments, differs)
  await writeWhere(databases, 'coredb', [stateCodes], differs)
}

export function writeMissing(databases: Databases, name: DatabaseName, documents: StoredDocument[]): Promise<void> {
  return writeWhere(databases, name, documents, (_document, stored) => !stored)
}

export async function writeDocuments(databases: Databases, documents: DocumentsByDatabase): Promise<void> {
  const { _users: employees = [], ...others } = documents
  for (const [name, list] of Object.entries(others)) await databases.write(name as DatabaseName, list)
  await writeEmployees(databases, employees as EmployeeDocument[])
}

/** Passwords go where no client can read them. */
async function writeEmployees(databases: Databases, employees: EmployeeDocument[]): Promise<void> {
  const passwords = employees.flatMap(({ name, password }) => (password ? passwordDocument(name, password) : []))
  await databases.write('secrets', await Promise.all(passwords))
  await databases.write(
    '_users',
    employees.map(({ password: _password, ...employee }) => employee)
  )
}

async function writeWhere(
  databases: Databases,
  name: DatabaseName,
  documents: StoredDocument[],
  isWanted: (document: StoredDocument, stored?: StoredDocument) => boolean
): Promise<void> {
  const store = databases.stage(name)
  for (const document of documents) if (isWanted(document, await store.get(document._id))) store.put(document)
  await store.commit()
}
