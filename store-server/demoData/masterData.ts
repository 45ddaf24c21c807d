/*
 * Defines the lists that the rest of the shop's documents refer to, such as units, taxes, price
 * profiles and categories. Ids come from an entry's place in its list, and other code finds them
 * by name. Lists are built on loading and some look up ids in others, so a list must stand below
 * those it uses.
 */
import { DEFAULT_PRICE_PROFILE_ID } from '../baseIds'
import type { MasterDocument, MasterDocuments } from '../documents'
import { catalogue } from './catalogue'

type Fields<Type extends keyof MasterDocuments> = Omit<MasterDocuments[Type], keyof MasterDocument> & { name: string }

/** Gives each entry its document id; they are numbered from 1 in the order listed. */
function documents<Type extends keyof MasterDocuments>(
  type: Type,
  entries: Fields<Type>[]
): (MasterDocument & Fields<Type>)[] {
  // New entries belong at the end: one put in between shifts the ids after it, and with them the
  // unit and price profile whose ids are fixed in baseIds.
  return entries.map((entry, index) => ({ _id: `${type}_${index + 1}`, id: index + 1, ...entry }))
}

/**
 * Gives the first match and throws if there is none, so a misspelt name fails at once and leaves
 * no dangling reference.
 */
export function idOf(list: MasterDocument[], name: string): number {
  const found = list.find(document => document.name === name)
  if (!found) throw new Error(`The demonstration data has no "${name}"`)
  return found.id
}

const describe = ([name, description]: string[]) => ({ name, description })

/**
 * "Nos" has to keep the place that matches NOS_UNIT_ID, as clients look for it by that id.
 */
export const units = documents(
  'unit',
  [
    ['Nos', 'Piece'],
    ['Kg', 'Kilogram'],
    ['Gram', 'Gram'],
    ['Litre', 'Litre'],
    ['Dozen', 'Twelve pieces'],
    ['Bunch', 'Bunch'],
    ['Box', 'Box'],
    ['Carton', 'Carton of boxes']
  ].map(describe)
)

/** The server splits "GST" into CGST and SGST, or makes it IGST, by where the buyer is. */
export const taxes = documents(
  'tax',
  [0, 5, 12, 18, 28].map(percent => ({ name: 'GST', percent })).concat({ name: 'CESS', percent: 12 })
)

/**
 * Five taxes are named GST, so the name alone would find the one of 0 percent. The percentage
 * alone won't do either: at 12 there is GST with id 3 and CESS with id 6.
 */
export function taxId(name: 'GST' | 'CESS', percent: number): number {
  return idOf(
    taxes.filter(tax => tax.percent === percent),
    name
  )
}

export const discounts = documents('discount', [
  { name: 'Festive', discount: 10 },
  { name: 'Clearance', discount: 25 },
  { name: 'Staff', discount: 12.5 },
  { name: 'Senior Citizen', discount: 5 }
])

export const charges = documents('charge', [
  { name: 'Service', percent: 5 },
  { name: 'Packing', percent: 2 }
])

/**
 * Items with a slab find this one by its name, so renaming it here makes their creation throw.
 */
export const slabs = documents('slab', [
  {
    name: 'Clothing',
    taxName: 'GST',
    rates: [
      { min: 0, max: 1000, percent: 5 },
      { min: 1001, max: 100000, percent: 12 }
    ]
  }
])

/**
 * Refers to taxes and charges by id, so both lists have to exist by now.
 */
export const taxProfiles = documents('profile', [
  {
    name: 'Food Counter',
    description: 'Snacks served in the shop',
    slab: 0,
    normalTaxes: [taxId('GST', 12)],
    preparedTaxes: [taxId('GST', 5)],
    liquorTaxes: [],
    charges: [idOf(charges, 'Service')]
  }
])

/**
 * The first profile must keep the id DEFAULT_PRICE_PROFILE_ID, since the two others are based on
 * it through refId.
 */
export const priceProfiles = documents('pProfile', [
  { name: 'Default Profile', description: 'Prices at the counter', delta: 0, deltaPercent: 0 },
  {
    name: 'Wholesale',
    description: 'Prices for shops and caterers',
    refId: DEFAULT_PRICE_PROFILE_ID,
    delta: 0,
    deltaPercent: -4
  },
  {
    name: 'Home Delivery',
    description: 'Prices at the door',
    refId: DEFAULT_PRICE_PROFILE_ID,
    delta: 0,
    deltaPercent: 3
  }
])

/**
 * Values are numbered from 1 within their attribute, so XL is 4 under Size while Red is 4 under
 * Colour; a value's number means nothing without its attribute.
 */
export const attributes = documents(
  'variant',
  Object.entries({
    Size: ['S', 'M', 'L', 'XL', 'XXL'],
    Colour: ['White', 'Black', 'Blue', 'Red', 'Green'],
    Bristles: ['Soft', 'Medium', 'Hard']
  }).map(([name, values]) => ({
    name,
    values: Object.fromEntries(values.map((value, index) => [index + 1, { name: value }]))
  }))
)

/**
 * Shelves of all categories share one numbering and are found by name alone, so two shelves of the
 * same name would both resolve to the first.
 */
export const subCategories = documents(
  'subCategory',
  catalogue.flatMap(({ shelves }) => shelves.map(({ name }) => ({ name })))
)

/**
 * Each category lists the ids of its own shelves, which is why the subcategories are made first.
 */
export const categories = documents(
  'category',
  catalogue.map(({ name, description, shelves }) => ({
    name,
    description,
    subCat: shelves.map(shelf => idOf(subCategories, shelf.name))
  }))
)

export const masterData: MasterDocument[] = [
  units,
  taxes,
  discounts,
  charges,
  slabs,
  taxProfiles,
  priceProfiles,
  attributes,
  subCategories,
  categories
].flat()
