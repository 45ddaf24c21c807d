/*
 * Describes the sections of the demonstration tools as data: a title, the labels of the amounts to
 * type in, and the name of the screen method that takes them. The types tie each field to a key of
 * DemoAmounts, so a misspelt one does not compile.
 */
import type { DemoAmounts } from '../settings/dbManagersAndTimeMachineApis'

type Fields = Partial<Record<keyof DemoAmounts, string>>

/**
 * Spread into more than one section, as is DURATIONS in part; the order of the keys is the order
 * in which the fields are listed.
 */
const RECORDS: Fields = { customers: 'Customers', items: 'Items', employees: 'Employees', suppliers: 'Suppliers' }
const DURATIONS: Fields = { salesDuration: 'Sales Duration', receiveDuration: 'Receivings Duration' }

export interface ToolSection {
  title: string
  /** Labels of its fields. */
  fields: Fields
  submit: 'createTimemachineData' | 'createTransactionData' | 'runTimemachine'
  /** The store servers of today can't do it. */
  isOff?: boolean
}

export const toolSections: ToolSection[] = [
  { title: 'Create Time Machine Data', fields: RECORDS, submit: 'createTimemachineData' },
  {
    title: 'Create Transaction Data',
    fields: { sales: 'Sales', receivings: 'Receivings', ...DURATIONS },
    submit: 'createTransactionData',
    isOff: true
  },
  {
    title: 'Run Time Machine',
    fields: {
      ...RECORDS,
      years: 'Years',
      months: 'months',
      weeks: 'Weeks',
      days: 'Days',
      customersAday: 'Customers a Day',
      suppliersAday: 'Suppliers a Day',
      employeesAday: 'Employees a Day',
      itemsAday: 'Items a Day',
      salesTxnADay: 'Sales Transaction a Day',
      receiveTxnADay: 'Receivings Transaction a Day',
      ...DURATIONS
    },
    submit: 'runTimemachine',
    isOff: true
  }
]
