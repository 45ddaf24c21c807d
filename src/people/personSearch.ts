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

const linesOf = (values: (string | number | boolean | undefined)[]) =>
  values
    .map(value => `\n${value ?? ''}`)
    .join('')
    .toLowerCase()

/** In the order of the list, but first those whose name or number begins with the text, then those where it stands within. */
export function findPersons<Person extends SearchablePerson>(
  persons: readonly Person[],
  typed: string
): readonly Person[] {
  const text = typed.trim().toLowerCase()
  if (!text) return persons
  const lineStart = `\n${text}`
  const [begins, holds, others]: Person[][] = [[], [], []]
  for (const person of persons) {
    // Few hold the text at all, and the search for a line's start stops at every line.
    if (person.searchText.includes(text)) {
      const rank = person.searchText.includes(lineStart) ? begins : holds
      rank.push(person)
    } else if (person.otherText.includes(text)) others.push(person)
  }
  return begins.concat(holds, others)
}

/**
 * What a new person's form begins with: the typed text, if it finds nobody. If it finds somebody, it is the name or phone
 * number of that person, and the form begins empty.
 */
export const textOfNobody = (persons: readonly SearchablePerson[], typed: string): string =>
  findPersons(persons, typed).length ? '' : typed.trim()
