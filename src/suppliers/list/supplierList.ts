/** The suppliers that match what is typed. */
import { computed } from 'vue'
import type { Services } from '../../core/services'
import type { ListedPerson } from '../../people/personDirectory'
import { findPersons } from '../../people/personSearch'
import type { SuppliersScreen } from '../SuppliersCntrlr'

export interface SupplierListKit {
  /** With "!" before it: those who don't match. */
  search: string
  suppliersList(): readonly ListedPerson[]
  showAllSupplier(search?: string): void
  /** Opens the device's mail program. */
  sendEmail(address?: string): void
  /** @unused */
  exportSuppliers(): void
}

/** What the list keeps for its own use. */
const NOT_EXPORTED = ['$index', 'searchText', 'otherText']

export function installSupplierList(screen: SuppliersScreen, services: Services): void {
  const { appState, exportImportDataSvc, phonePrograms, supplierDataSvc } = services

  /**
   * To pick a supplier, people look for a name, so the list is then sorted by name. Otherwise it has the order in which
   * the suppliers were entered.
   */
  const everybody = computed(() => {
    const suppliers = [...supplierDataSvc.getAllSuppliers()]
    return screen.pickText ? suppliers.sort(byFirstName) : suppliers
  })
  const found = computed(() => matching(everybody.value, screen.search))

  const members: SupplierListKit = {
    search: '',
    suppliersList: () => found.value,
    showAllSupplier: (search = '') => void (screen.search = search),
    sendEmail(to = '') {
      if (appState.clientType !== 'DeskTopApp') phonePrograms.writeEmail({ to, subject: 'Inventory Order', text: '' })
    },
    exportSuppliers: () => exportImportDataSvc.JSONToCSVConvertor(found.value, 'Exported_Suppliers', true, NOT_EXPORTED)
  }
  Object.assign(screen, members)
}

function matching(suppliers: readonly ListedPerson[], search: string): readonly ListedPerson[] {
  if (!search.startsWith('!')) return findPersons(suppliers, search)
  const unwanted = new Set(findPersons(suppliers, search.slice(1)))
  return suppliers.filter(supplier => !unwanted.has(supplier))
}

/** Those without one come last. */
const byFirstName = ({ first_name: one }: ListedPerson, { first_name: other }: ListedPerson) =>
  one && other ? one.localeCompare(other, undefined, { sensitivity: 'accent' }) : Number(!one) - Number(!other)
