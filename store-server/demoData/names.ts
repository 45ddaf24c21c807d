/** Names to put together, so that any number of people and firms sound like those of one town. */
const list = (names: string) => names.split(' ')

const WOMEN = list(
  'Asha Bhavana Chitra Deepa Esha Fatima Gauri Hema Indira Jaya Kavya Lakshmi Meena Nandini Padma Rekha Sunita Tara Uma Vidya'
)
const MEN = list(
  'Arjun Bharat Chetan Dinesh Farhan Ganesh Harish Imran Jagdish Kiran Lokesh Manoj Naveen Prakash Ravi Suresh Thomas Umesh Vijay Yusuf'
)
const FAMILIES = list(
  'Rao Shetty Gowda Nair Iyer Khan Menon Reddy Kulkarni Desai Bhat Hegde Pillai Fernandes Sharma Patil Joshi Kamath Murthy Prasad Das Verma Naidu'
)
const STREETS = [
  'Temple Street',
  'Market Road',
  'Lake View Road',
  '4th Cross',
  'Station Road',
  'Gandhi Nagar',
  '2nd Main',
  'Park Lane',
  'School Road'
]
const BUSINESSES = ['Caterers', 'Stores', 'Tiffin Room', 'Canteen', 'Sweets', 'Guest House', 'Tea Stall']
const HOUSES = list(
  'Amber Blue Cedar Coral Dawn Ember Fern Golden Harbour Indigo Jasmine Lotus Maple Noble Opal Pearl River Silver Topaz Violet'
)
const LANDS = list('Crest Farm Grove Hill Garden Lane Leaf Mill Star Valley Brook')

const pick = (names: string[], number: number) => names[number % names.length]

/** Steps that share no factor with the lists' lengths bring up every name, in no order that shows. */
export const person = (number: number) => ({
  first_name: pick(number % 2 ? MEN : WOMEN, Math.floor(number / 2) * 7),
  last_name: pick(FAMILIES, number * 5),
  gender: number % 2 ? ('0' as const) : ('1' as const)
})

export const address = (number: number) => `${1 + ((number * 37) % 240)}, ${pick(STREETS, number * 4)}`
export const businessKind = (number: number) => pick(BUSINESSES, number)

/** No two numbers share a brand. */
export function brand(number: number): string {
  const series = Math.floor(number / (HOUSES.length * LANDS.length))
  const name = `${pick(HOUSES, number)} ${pick(LANDS, Math.floor(number / HOUSES.length))}`
  return series ? `${name} ${series + 1}` : name
}
