import { z } from 'zod'
import { supplierName } from '../../src/people/fullName'
import type { PersonDocument } from '../documents'
import * as field from '../fields'
import { personFields } from '../people/personFields'
import { presentSupplier } from '../purchases/supplier'
import { refuse } from '../refusal'
import { restCall, type CallContext, type RestCalls } from '../restCalls'

export const suppliers: RestCalls = {
  'suppliers/create': restCall({
    verb: 'post',
    right: 'suppliers.create',
    input: z.object({ supplier: field.openObject(personFields) }),
    async answer(context, { supplier }) {
      if (!supplier.company_name.trim()) return NO_COMPANY
      const person_id = await context.maindb.nextNumber('supplier')
      return save(context, { ...supplier, _id: `supplier_${person_id}`, person_id, credit_balance: 0 }, 'created')
    }
  }),

  'suppliers/update': restCall({
    verb: 'put',
    right: 'suppliers.update',
    input: z.object({ supplier: field.openObject({ ...personFields, person_id: field.id }) }),
    async answer(context, { supplier }) {
      if (!supplier.company_name.trim()) return NO_COMPANY
      // Purchases and payments book the balance; a form that was open meanwhile doesn't turn it back.
      const { _id, credit_balance } = await presentSupplier(context.maindb, supplier.person_id)
      return save(context, { ...supplier, _id, credit_balance }, 'updated')
    }
  }),

  'suppliers/delete': restCall({
    verb: 'delete',
    right: 'suppliers.delete',
    input: z.object({ supplier: z.object({ person_id: field.id }) }),
    async answer({ maindb }, { supplier }) {
      const stored = await presentSupplier(maindb, supplier.person_id)
      if (Number(stored.credit_balance)) refuse('This supplier is having credit balance')
      maindb.put({ ...stored, deleted: '1' })
      return 'OK'
    }
  })
}

const NO_COMPANY = { error: 'Please enter the company name.' }

function save({ maindb }: CallContext, supplier: PersonDocument, deed: string) {
  maindb.put(supplier)
  return { message: `Supplier successfully ${deed}`, data: { id: supplier.person_id, name: supplierName(supplier) } }
}
