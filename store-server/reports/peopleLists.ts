import type { ListedName } from '../../src/bills/saleEditHost'
import type { PersonDocument } from '../documents'
import { restCall, type RestCalls } from '../restCalls'
import { employeesOf } from './reportSource'

const short = ({ person_id, first_name, last_name, company_name, phone_number, email }: ListedName) => ({
  person_id,
  first_name,
  last_name,
  company_name,
  phone_number,
  email
})

/** Reports are asked by person, so who may read them may read these too. */
export const peopleLists: RestCalls = {
  'customers/getCustomersRestApi': restCall({
    verb: 'get',
    right: ['customers.view', 'reports.view'],
    onlyReads: true,
    answer: async ({ maindb }) => (await maindb.list<PersonDocument>('customer')).map(short)
  }),
  'suppliers/getSuppliersRestAPI': restCall({
    verb: 'get',
    right: ['suppliers.view', 'reports.view'],
    onlyReads: true,
    answer: async ({ maindb }) => ({ Suppliers: (await maindb.list<PersonDocument>('supplier')).map(short) })
  }),
  'employees/getEmployeeRestApi': restCall({
    verb: 'get',
    right: ['employees.view', 'reports.view'],
    onlyReads: true,
    answer: async context => ({
      Employees: (await employeesOf(context)).map(employee => ({ ...short(employee), name: employee.name }))
    })
  })
}
