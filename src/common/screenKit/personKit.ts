/** What the forms of customers, suppliers and employees check while somebody types. */
import dayjs from 'dayjs'
import type { PopupKit } from './popupKit'

const PHONE_NUMBER_LENGTH = 15

type Id = string | number

export interface KnownPerson {
  person_id?: Id
  phone_number?: Id
  account_number?: Id
}

export interface PersonDates {
  anniversary?: Date | string
  customer_since?: Date | string
  birth_date?: Date | string
}

export interface PersonKit {
  phoneNoRestrictLim: number
  /** Why the typed phone number can't be taken; empty when it can. */
  numberExistMessage?: string
  /** The person being edited, where the screen has one. */
  CustomerStruct?: { phone_number?: Id }

  checkIfNumberExists(phoneNumber?: Id, personId?: Id, persons?: readonly KnownPerson[]): void
  checkIfAccountNumberExists(
    accountNumber: Id | undefined,
    personId: Id | undefined,
    persons: readonly KnownPerson[]
  ): void
  /** @unused A field takes no more letters than its `limitTo` says. */
  restrictPhoneNO(phoneNumber?: Id, personId?: Id): void
  /** @unused Puts the last accepted value back when the field grew longer than it may be. */
  restrictNumberLength(field: string, record: object, longest: number): void
  /** Turns the dates of the record from texts into dates; gives the same record. What is no date stays. */
  dateConvertion<Person extends PersonDates>(person: Person): Person
}

export function installPersonKit(screen: PersonKit & PopupKit): void {
  const accepted = new Map<string, Id>()
  let acceptedPhoneNumber: Id | undefined

  const members: PersonKit = {
    phoneNoRestrictLim: PHONE_NUMBER_LENGTH,
    checkIfNumberExists(phoneNumber, personId, persons = []) {
      const isTaken = belongsToOther(
        persons.find(person => person.phone_number === phoneNumber),
        personId
      )
      screen.numberExistMessage = isTaken ? 'This phone number already exists, Enter different number.' : ''
    },
    checkIfAccountNumberExists(accountNumber, personId, persons) {
      const isTaken = belongsToOther(
        persons.find(person => person.account_number === accountNumber),
        personId
      )
      if (isTaken) screen.numberPopup('This Account number is already exists, Enter Different Number')
    },
    restrictPhoneNO(phoneNumber, personId) {
      if (String(phoneNumber ?? '').length <= PHONE_NUMBER_LENGTH) acceptedPhoneNumber = phoneNumber
      else if (screen.CustomerStruct) screen.CustomerStruct.phone_number = acceptedPhoneNumber
      screen.checkIfNumberExists(phoneNumber, personId)
    },
    restrictNumberLength(field, record, longest) {
      const fields = record as Record<string, Id | null | undefined>
      const value = fields[field]
      if (value === undefined || value === null || value === '') return
      if (String(value).length > longest) fields[field] = accepted.get(field)
      else accepted.set(field, value)
    },
    dateConvertion(person) {
      for (const field of ['anniversary', 'customer_since', 'birth_date'] as const) {
        const date = dayjs(person[field] || NaN)
        if (date.isValid()) person[field] = date.toDate()
      }
      return person
    }
  }
  Object.assign(screen, members)
}

const belongsToOther = (owner: KnownPerson | undefined, personId?: Id) =>
  owner !== undefined && owner.person_id !== personId
