/** The remote view's lists: a card for each record, to read only. */
import { computed, markRaw } from 'vue'
import type { ListedName } from '../../bills/saleEditHost'
import type { ListedItem } from '../../catalogue/itemRecords'
import { sellingPriceOf } from '../../catalogue/sellingPrice'
import type { CommonValidationKit } from '../../common/screenKit'
import type { Services } from '../../core/services'
import { fullName } from '../../people/fullName'

export interface Card {
  name: string
  /** Label to text. */
  fields: Record<string, number | string | undefined>
}

export interface RemoteListScreen extends CommonValidationKit {
  title: string
  placeholder: string
  search: string
  /** Absent until they have come. */
  records?: readonly object[]
  /** Those that have the search text in any field. */
  readonly found: readonly object[]
  cardOf(record: object): Card
  /** What an empty list says. */
  emptyText: string

  /** Items that are being put together as a kit. */
  isAddItem2Kit?: boolean
  itemKitList?: { name: string; itemName: string; itemPrice: number; itemQuant: number }[]
  addItem2kit(): void
}

interface List<Entry> extends Pick<RemoteListScreen, 'title' | 'placeholder' | 'emptyText'> {
  /**
   * May give the entries at once or later, as the result is awaited. A list without it stays
   * empty.
   */
  load?(services: Services): Promise<readonly Entry[]> | readonly Entry[]
  cardOf?(entry: Entry, services: Services): Card
}

/**
 * Turns the description of a list into a controller. What is neither `load` nor `cardOf` goes to
 * the screen as its texts.
 */
const listOf =
  <Entry extends object>({ load, cardOf, ...texts }: List<Entry>) =>
  (screen: RemoteListScreen, services: Services): void => {
    services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
    // Kept apart from `found`, so that the texts are built anew when the records change and not at
    // each key typed. A text belongs to its record by place, so `found` has to filter the same
    // array in the same order.
    const searchTexts = computed(() => (screen.records ?? []).map(record => textOf(record).toLowerCase()))
    function found(): readonly object[] {
      const { records = [] } = screen
      const typed = screen.search.trim().toLowerCase()
      return typed ? markRaw(records.filter((_, place) => searchTexts.value[place].includes(typed))) : records
    }
    Object.assign(screen, texts, {
      search: '',
      found: computed(found),
      cardOf: (entry: Entry) => cardOf?.(entry, services),
      addItem2kit: () => services.navHandler.push('app.iotItemKits')
    })
    // `markRaw` marks the array it is given, so it gets a copy and the array of the service stays
    // unmarked. `records` is set only once loading has succeeded; until then it is absent, which
    // differs from an empty list.
    void screen.runAlone(async () => (screen.records = markRaw([...((await load?.(services)) ?? [])])))
  }

/**
 * Goes down into nested records and lists, and takes null, booleans and undefined as empty. The
 * line breaks keep a search from matching across two fields: "Anna" and "Rao" become "Anna", a
 * break and "Rao", so "annarao" finds nothing.
 */
function textOf(value: unknown): string {
  if (typeof value === 'object')
    return Object.values(value ?? {})
      .map(textOf)
      .join('\n')
  return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
}

const personCard = (person: ListedName): Card => ({
  name: fullName(person),
  fields: { Company: person.company_name, Phone: person.phone_number, 'E-mail': person.email }
})

/**
 * The price is that of the base unit. An item without a quantity counts as 0 in stock, and one for
 * which no price is found still gets its card.
 */
function itemCard({ name, quantity, unitsInfo, baseUnitId }: ListedItem, services: Services): Card {
  const price = sellingPriceOf(services, unitsInfo[baseUnitId])
  const { quantityText, unitPrice } = services.displayFilters
  return { name, fields: { Stock: quantityText(quantity ?? 0), Price: unitPrice(price?.sellingPrice) } }
}

/**
 * An entry without `load`, as for gift cards and item kits, shows its empty text once the screen
 * has opened.
 */
export const listControllers = {
  iotCustomersCntrlr: listOf({
    title: 'iCustomers',
    placeholder: 'Search Customers',
    emptyText: 'The shop has no customers.',
    load: ({ reportsServerApis }) => reportsServerApis.getCustomersApi(),
    cardOf: personCard
  }),
  iotEmployeesCntrlr: listOf({
    title: 'Employees',
    placeholder: 'Search Employee',
    emptyText: 'The shop has no employees.',
    load: ({ reportsServerApis }) => reportsServerApis.getEmployeeApi(),
    cardOf: personCard
  }),
  iotSuppliersCntrlr: listOf({
    title: 'iSuppliers',
    placeholder: 'Search Supplier',
    emptyText: 'The shop has no suppliers.',
    load: ({ reportsServerApis }) => reportsServerApis.getSuppliersApi(),
    cardOf: personCard
  }),
  iotItemsCntrlr: listOf<ListedItem>({
    title: 'Items',
    placeholder: 'Search Items',
    emptyText: 'The shop has no items.',
    // Read when the screen opens and then copied, so an item added to the collection later is
    // missing until the screen is opened again.
    load: ({ itemDataSvc }) => itemDataSvc.fullItemsCollection,
    cardOf: itemCard
  }),
  iotGiftCardsCntrlr: listOf({
    title: 'customersLoyality',
    placeholder: 'Search Items',
    emptyText: 'The shop has no gift cards.'
  }),
  iotItemKitsCntrlr: listOf({ title: 'ItemKits', placeholder: 'Search Items', emptyText: 'The shop has no item kits.' })
}
