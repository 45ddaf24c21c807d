/** Opens the form for a new supplier or a stored one, and saves what is in it. */
import type { Services } from '../../core/services'
import { moneyDecimals } from '../../common/numbers/decimals'
import { arrivalOf, writeOnce } from '../../common/writeOnce'
import type { ListedPerson } from '../../people/personDirectory'
import { isEmail } from '../../common/isEmail'
import { STATE, type PersonForm } from '../../people/personForm'
import { textOfNobody } from '../../people/personSearch'
import type { SupplierKit } from '../supplierControllerCommonSvc'
import type { SupplierDocument, SupplierRecord } from '../supplierRecords'
import type { SavedSupplier } from '../supplierServerApis'

/** An item form that opens the supplier form gets the new supplier. */
interface ItemFormHost {
  inItemsScreen?: boolean
  myItem?: { item_id?: number | string; supplier_id?: number | string }
  itemsCommonStruct?: { supplier_id?: number | string; supplierName?: string }
}

interface FormMembers {
  /** The form begins with the company that was searched for and not found. */
  addNewsuppliers(typed?: string): Promise<void>
  showSuppliersDetails(supplier: { _id: string }): Promise<void>
  /** Saves what is in the form. */
  doAction(): Promise<void>
  /** Fills an empty state from the GSTIN. */
  changeState(gstin?: string): void
}

export interface SupplierFormKit extends PersonForm<SupplierRecord>, FormMembers, ItemFormHost {
  /** A screen that has something to do once a new supplier is stored. */
  afterSupplierCreation?(supplier: SupplierRecord): void
}

export function installSupplierForm(screen: SupplierKit, services: Services): void {
  const { gstUtils, supplierDataSvc, utilsSvc } = services

  const members: FormMembers = {
    async addNewsuppliers(typed = '') {
      if (!(await screen.mayLeaveForm())) return
      const blank = (await supplierDataSvc.getSupplierElementJson())?.supStruct
      const company_name = textOfNobody(supplierDataSvc.getAllSuppliers(), typed)
      screen.openForm({ ...utilsSvc.clone(blank ?? {}), gender: '0', company_name }, STATE.CREATE)
    },
    async showSuppliersDetails(listed) {
      if (!(await screen.mayLeaveForm())) return
      try {
        screen.openForm(
          withRoundedBalance(await readSupplier(services, listed), moneyDecimals(screen.decimalsLimit)),
          STATE.VIEW
        )
      } catch (error) {
        screen.handleError(error)
      }
    },
    doAction: () => screen.runAlone(save),
    changeState(gstin = '') {
      const owner = gstUtils.validateGSTIN(gstin)
      if (screen.ElementStruct && typeof owner === 'object') screen.ElementStruct.state_name ||= owner.state
    }
  }
  Object.assign(screen, members)

  async function save(): Promise<void> {
    const supplier = screen.ElementStruct
    if (!supplier || screen.isDisabled) return
    const isNew = screen.currentState === STATE.CREATE
    const problem = problemOf(supplier)
    if (problem) throw problem
    const { message, data, error } = await (isNew ? create(supplier) : update())
    if (error || !message) return screen.resposePopup(error ?? 'The store server did not save the supplier.')
    if (data && screen.inItemsScreen) handToItemForm(screen, data)
    screen.finishSupplier(supplier, message)
    if (isNew) screen.afterSupplierCreation?.(supplier)
  }

  /** The fields of a closed section are not on the page to check themselves. */
  function problemOf({ company_name, email, gstin_number }: SupplierRecord): string {
    if (email && !isEmail(email)) return 'email format is not correct'
    return screen.problemOfGstin(gstin_number) || (company_name ? '' : 'Please enter the company name.')
  }

  const update = async () => supplierDataSvc.updateSupplier(await screen.withEdits())

  /** An update that is sent again does no harm; a second creation makes a second supplier. */
  function create(supplier: SupplierRecord): Promise<SavedSupplier> {
    const isNamesake = ({ company_name }: ListedPerson) => company_name === supplier.company_name
    const namesakes = () => supplierDataSvc.getAllSuppliers().filter(isNamesake)
    const countBefore = namesakes().length
    return writeOnce(services, {
      what: 'The supplier',
      send: () => supplierDataSvc.createSupplier(supplier),
      async check() {
        const { person_id: id, company_name: name = '' } = await arrivalOf(() => namesakes()[countBefore])
        return { message: 'The supplier is stored', data: { id, name } }
      }
    })
  }
}

/** Throws what to tell the user when the document has not come yet. */
export async function readSupplier({ supplierDataSvc }: Services, { _id }: { _id: string }): Promise<SupplierDocument> {
  const supplier = await supplierDataSvc.getFullSupplierDoc(_id)
  if (!supplier.person_id) throw 'This supplier can’t be read on this device yet. Please try again in a moment.'
  return supplier as SupplierDocument
}

/** A balance smaller than the smallest coin is only a rounding error, and no debt. */
function withRoundedBalance(supplier: SupplierDocument, digits: number): SupplierDocument {
  const { credit_balance } = supplier
  if (typeof credit_balance !== 'number') return supplier
  return { ...supplier, credit_balance: Number(credit_balance.toFixed(digits)) }
}

function handToItemForm({ myItem, itemsCommonStruct }: ItemFormHost, { id, name }: { id: number; name: string }): void {
  if (myItem?.item_id) myItem.supplier_id = id
  else if (itemsCommonStruct) Object.assign(itemsCommonStruct, { supplier_id: id, supplierName: name })
}
