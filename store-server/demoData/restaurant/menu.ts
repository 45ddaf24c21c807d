/*
 * Lists the restaurant's courses and dishes as plain data, from which the category, item and
 * inventory documents are made. Order carries meaning: a course's place gives its category number,
 * and a dish's place, counted through all courses, its item number. Inserting or moving an entry
 * therefore renumbers those after it.
 */
import type { ItemType } from '../../documents'

/**
 * Where the third part is left out, the dish is sold by the unit `Nos` at the price given here.
 */
export type Dish = [name: string, price: number, special?: { unit?: 'Kg' | 'Litre'; isPricedAtSale?: true }]

export interface Course {
  name: string
  /**
   * Holds for every dish of the course: `Prepared` ones get no stock and aren't bought,
   * `Ingredient` ones can't be sold, and the other types are both bought and sold.
   */
  type: ItemType
  dishes: Dish[]
}

const cooked = (name: string, dishes: Dish[]): Course => ({ name, type: 'Prepared', dishes })
/**
 * Turns `{ Kulfi: 100 }` into `[['Kulfi', 100]]`. Entries keep the order in which they are
 * written, which the item numbers rest on; a name made of digits alone would jump to the front.
 */
const priced = (prices: Record<string, number>): Dish[] => Object.entries(prices)

export const MENU: Course[] = [
  cooked(
    'Starters',
    priced({
      'Tomato Soup': 120,
      'Sweet Corn Soup': 140,
      'Vegetable Samosa': 80,
      'Onion Pakora': 100,
      'Paneer Tikka': 260,
      'Gobi Manchurian': 180,
      'Chicken Tikka': 300,
      'Fish Amritsari': 340
    })
  ),
  cooked(
    'South Indian',
    priced({ 'Idli Sambar': 80, 'Medu Vada': 80, 'Plain Dosa': 100, 'Masala Dosa': 120, 'Onion Uttapam': 120 })
  ),
  cooked('Main Course', [
    ...priced({
      'Dal Tadka': 180,
      'Dal Makhani': 220,
      'Chana Masala': 200,
      'Palak Paneer': 240,
      'Paneer Butter Masala': 260,
      'Malai Kofta': 260,
      'Butter Chicken': 340,
      'Chicken Chettinad': 320,
      'Mutton Rogan Josh': 420,
      'Goan Prawn Curry with Coconut and Kokum (serves two)': 640
    }),
    ['Catch of the Day', 0, { isPricedAtSale: true }]
  ]),
  cooked(
    'Breads',
    priced({ 'Tandoori Roti': 40, 'Butter Naan': 60, 'Garlic Naan': 80, 'Laccha Paratha': 60, 'Aloo Kulcha': 100 })
  ),
  cooked(
    'Rice',
    priced({
      'Steamed Rice': 120,
      'Jeera Rice': 140,
      'Curd Rice': 120,
      'Vegetable Biryani': 240,
      'Chicken Biryani': 320,
      'Mutton Biryani': 400
    })
  ),
  cooked('Desserts', [
    ...priced({ 'Gulab Jamun': 100, Rasmalai: 120, 'Carrot Halwa': 140, Kulfi: 100, 'Vanilla Ice Cream': 80 }),
    ['Jalebi', 480, { unit: 'Kg' }]
  ]),
  cooked(
    'Tea and Juices',
    priced({
      'Masala Tea': 40,
      'Filter Coffee': 60,
      'Sweet Lassi': 100,
      'Mango Lassi': 120,
      Buttermilk: 60,
      'Fresh Lime Soda': 80,
      'Watermelon Juice': 100
    })
  ),
  {
    name: 'Bottled Drinks',
    type: 'Normal',
    dishes: priced({ 'Mineral Water 1 l': 40, 'Soda 300 ml': 40, 'Cola 300 ml': 60, 'Ginger Ale 300 ml': 80 })
  },
  {
    name: 'Beer and Wine',
    type: 'Liquor',
    dishes: priced({ 'Lager 330 ml': 220, 'Wheat Beer 330 ml': 280, 'Red Wine 187 ml': 380, 'White Wine 187 ml': 380 })
  },
  {
    name: 'Ingredients',
    type: 'Ingredient',
    dishes: [
      ['Basmati Rice', 120, { unit: 'Kg' }],
      ['Wheat Flour', 40, { unit: 'Kg' }],
      ['Paneer', 380, { unit: 'Kg' }],
      ['Chicken', 240, { unit: 'Kg' }],
      ['Onion', 40, { unit: 'Kg' }],
      ['Milk', 60, { unit: 'Litre' }]
    ]
  }
]
