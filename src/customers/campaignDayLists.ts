/** Whom the shop may greet or invite today: birthdays, anniversaries, and who stayed away for a month. */
import { documentCollection, type PouchDbItem } from '../store-link/databases/documentCollection'
import type { ChangeListener } from '../store-link/databases/pouchPreChangesHelper'
import type { CustomerDocument } from './customerRecords'

/** The arrays stay the same and follow the shop's documents. */
export interface CampeignCustomersList {
  readonly birthDayList: readonly PouchDbItem<CustomerDocument>[]
  readonly anniversaryList: readonly PouchDbItem<CustomerDocument>[]
  readonly bringBackCustomers: readonly PouchDbItem<CustomerDocument>[]
}

export interface CampaignDayLists {
  /**
   * Hands out the lists without looking at the date, so after midnight they still show the day
   * they were filled for.
   */
  getFilteredCampeignCustomersList(): CampeignCustomersList
  /** The same, filled anew when another day has begun. */
  doFilterAndGetCampeignCustomersList(): Promise<CampeignCustomersList>
}

export function campaignDayLists(
  readAll: () => Promise<CustomerDocument[]>
): CampaignDayLists & { keeper: ChangeListener<CustomerDocument> } {
  const birthdays = documentCollection<CustomerDocument>()
  const anniversaries = documentCollection<CustomerDocument>()
  const absent = documentCollection<CustomerDocument>()
  // The order has to match that of `belongs` in `enter`, which pairs the two by position.
  const all = [birthdays, anniversaries, absent]
  let today = new Date()
  // Starts as true because documents arrive through `keeper`; reading them all is needed only on a
  // new day or after a failure.
  let isFilled = true
  let filling: Promise<void> | undefined

  function enter(customer: CustomerDocument): void {
    const belongs = [
      isDayOfYear(customer.birth_date, today),
      isDayOfYear(customer.anniversary, today),
      isBeforeLastMonth(customer.lastTS, today)
    ]
    // Each list is either filled or cleared of the customer, so someone whose birthday was
    // corrected also leaves the list they were in.
    all.forEach((list, position) => {
      if (belongs[position] && !customer.deleted) list.put(customer)
      else list.remove(customer._id)
    })
  }

  const clear = () => all.forEach(list => list.clear())
  const tellScreens = () => all.forEach(list => list.raiseVersion())

  async function fill(): Promise<void> {
    clear()
    try {
      for (const customer of await readAll()) enter(customer)
    } catch (error) {
      // Lets the next request try again on the same day, though `today` has already moved on.
      isFilled = false
      throw error
    } finally {
      tellScreens()
    }
  }

  const lists: CampeignCustomersList = {
    get birthDayList() {
      return birthdays.list
    },
    get anniversaryList() {
      return anniversaries.list
    },
    get bringBackCustomers() {
      return absent.list
    }
  }

  return {
    keeper: {
      // A removed document is entered as a deleted one, which takes it out of all three lists.
      handle: ({ doc, isRemoved }) => enter(isRemoved ? { ...doc, deleted: '1' } : doc),
      reset: clear,
      batchDone: tellScreens
    },
    getFilteredCampeignCustomersList: () => lists,
    async doFilterAndGetCampeignCustomersList() {
      const now = new Date()
      if (!isFilled || now.toDateString() !== today.toDateString()) {
        // Day and flag are set before the reading starts. A second caller then sees nothing to do
        // and awaits the same `filling`.
        today = now
        isFilled = true
        filling = fill()
      }
      await filling
      return lists
    }
  }
}

/** 29 February is 1 March where the year lacks it. */
function isDayOfYear(date: CustomerDocument['birth_date'], day: Date): boolean {
  // A missing date becomes NaN and then "Invalid Date", which equals no day's text.
  const wanted = new Date(date || NaN)
  return new Date(day.getFullYear(), wanted.getMonth(), wanted.getDate()).toDateString() === day.toDateString()
}

/** A day that the last month lacks runs over into the present one. */
function isBeforeLastMonth(time: CustomerDocument['lastTS'], day: Date): boolean {
  // On 14 May the limit is midnight at the start of 14 April, and that moment itself is not yet
  // too long ago. On 31 March 2026 it is 3 March. A missing time or the number 0 counts as never
  // seen, not as absent.
  return Boolean(time) && Number(time) < new Date(day.getFullYear(), day.getMonth() - 1, day.getDate()).getTime()
}
