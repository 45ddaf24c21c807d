/**
 * The shop's customers in memory, fed by replication. A call to the store server alters
 * nothing here; the list follows when the changed document arrives.
 */
import type { Services } from '../core/services'
import { fillGaps } from '../people/fillGaps'
import { personDirectory, type ListedPerson, type PersonDirectory } from '../people/personDirectory'
import { openedMaindb } from '../store-link/databases/openedDatabase'
import { readDocuments } from '../store-link/databases/readDocuments'
import type { StoredDocument } from '../store-link/databases/storedDocument'
import type { TendrikElements } from '../store-link/serverRecords'
import { campaignDayLists, type CampaignDayLists } from './campaignDayLists'
import type { CustomerDocument, CustomerRecord } from './customerRecords'
import type { CustomersServerApis, DeleteRequest } from './customersServerApis'

export interface CustomerDataSvc
  extends
    CampaignDayLists,
    Pick<PersonDirectory<CustomerDocument>, 'getTermDays' | 'registerForRenderApply' | 'unregisterRenderApply'> {
  /** In order of arrival, the same array for good; reading it in a template or computed follows its changes. */
  getAllCustomers(): readonly ListedPerson[]
  getCustomerById(personId: number | string): ListedPerson | undefined
  /** Never rejects: a record without `person_id` stands for a failed read. */
  getFullCustomerDoc(documentId: string): Promise<Partial<CustomerDocument>>
  /** Reads all documents of customers that are not deleted, in the order of their ids. */
  getAllCustomers2(): Promise<CustomerDocument[]>
  getCustomersWithCallBack(): Promise<CustomerDocument[]>
  /** The customer with this number at the marketplace. */
  getCustomerByQuorvNumber(quorvNumber?: string): Promise<CustomerDocument | undefined>
  /** All tags that the shop has given; nothing before their document has arrived. */
  getCustomerTags(): readonly string[] | undefined
  getCustomerElementJson(): Promise<TendrikElements['CustomerElements']>

  /** Both fill gaps of the record itself before they send it. */
  createCustomer: CustomersServerApis['createCustomerApi']
  updateCustomer: CustomersServerApis['updateCustomerApi']
  deleteCustomer: CustomersServerApis['deleteCustomerApi']
  /** @unused One shared record, which callers fill before deleteCustomer(). */
  getdeleteCustomerJson(): DeleteRequest
}

export function customerDataSvc(services: Services): CustomerDataSvc {
  const { configDataSvc, customersServerApis } = services
  const { keeper, ...dayLists } = campaignDayLists(readAll)
  const directory = personDirectory<CustomerDocument>(services, 'customer', keeper)
  const shared = services.pouchChangesEventHelper.initCollection2<StoredDocument & { tags?: string[] }>('customers')
  const deleteRequest: DeleteRequest = { person_id: '' }

  async function readAll(): Promise<CustomerDocument[]> {
    const customers: CustomerDocument[] = []
    for await (const page of readDocuments(openedMaindb(services), 'customer'))
      customers.push(...(page as CustomerDocument[]).filter(({ deleted }) => !deleted))
    return customers
  }

  async function readCustomer(documentId: string): Promise<CustomerDocument> {
    const customer = await directory.getFullDoc(documentId)
    if (!customer.person_id) throw customer
    return customer as CustomerDocument
  }

  return {
    getAllCustomers: () => directory.persons.list,
    getCustomerById: directory.getById,
    getTermDays: directory.getTermDays,
    getFullCustomerDoc: directory.getFullDoc,
    getAllCustomers2: readAll,
    getCustomersWithCallBack: readAll,
    async getCustomerByQuorvNumber(quorvNumber) {
      const owner = quorvNumber ? directory.persons.list.find(({ quorvId }) => quorvId === quorvNumber) : undefined
      return owner && readCustomer(owner._id)
    },
    getCustomerTags: () => shared.get('customers_tags')?.tags,
    getCustomerElementJson: async () => configDataSvc.getTendrikElement('CustomerElements'),
    createCustomer: async customer => customersServerApis.createCustomerApi(withoutGaps(customer)),
    updateCustomer: async customer => customersServerApis.updateCustomerApi(withoutGaps(customer)),
    deleteCustomer: request => customersServerApis.deleteCustomerApi(request),
    getdeleteCustomerJson: () => deleteRequest,
    registerForRenderApply: directory.registerForRenderApply,
    unregisterRenderApply: directory.unregisterRenderApply,
    ...dayLists
  }
}

const withoutGaps = (customer: CustomerRecord) =>
  fillGaps(customer, {
    first_name: '',
    last_name: '',
    loyalty: 0,
    account_number: '',
    company_name: '',
    quorvId: '',
    nickName: '',
    lastTS: 0
  })
