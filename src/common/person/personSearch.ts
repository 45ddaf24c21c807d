/** Finds people by any part of what a list shows of them, names and phone numbers first. */
import type { ShortPerson } from './personDocument'

/** Lower case, a line each, made once a person: a search of 20,000 must answer between two key strokes. */
export interface SearchablePerson extends ShortPerson {
  /** Full name, last name, phone number and company. */
  searchText: string
  /** All the rest. */
  otherText: string
}

export function searchable(person: ShortPerson): SearchablePerson {
  const { first_name = '', last_name = '', phone_number, company_name, ...rest } = person
  return {
    ...person,
    searchText: linesOf([`${first_name} ${last_name}`, last_name, phone_number, company_name]),
    otherText: linesOf(Object.values(rest))
  }
}

const linesOf = (values: (string | number | boolean | undefined)[]) => values.map(value => `\n${value ?? ''}`).join('').toLowerCase()

/** In the order of the list, but first those whose name or number begins with the text, then those where it stands within. */
export function findPersons<Person extends SearchablePerson>(persons: readonly Person[], typed: string): readonly Person[] {
  const text = typed.trim().toLowerCase()
  if (!text) return persons
  const found: Person[][] = [[], [], []]
  for (const person of persons) found[rankOf(person, text)]?.push(person)
  return found.flat()
}

/** 3: not found. */
function rankOf({ searchText, otherText }: SearchablePerson, text: string): number {
  if (searchText.includes(text)) return searchText.includes(`\n${text}`) ? 0 : 1
  return otherText.includes(text) ? 2 : 3
}
