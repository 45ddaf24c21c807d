/** The fields that the store server expects of every person, also when they are empty. */
const EXPECTED = {
  person_id: '',
  gender: '',
  phone_number: '',
  address_1: '',
  address_2: '',
  city: '',
  state: '',
  zip: '',
  country: '',
  comments: ''
}

/** `alsoExpected`: the further fields of this kind of person, with their empty values. The record itself is mended. */
export function fillGaps<Person extends object>(
  person: Person,
  alsoExpected: Record<string, string | number>,
  isGap = (value: unknown) => !value
): Person {
  for (const [field, empty] of Object.entries({ ...EXPECTED, ...alsoExpected })) {
    if (isGap(person[field as keyof Person])) Object.assign(person, { [field]: empty })
  }
  return person
}
