import type { PrintedPlan } from '../printRecords'
import { printedDate, text } from '../receipt/receipt'
import { line, type Sheet } from './sheet'

const MEDIUM_TIME = 'MMM D, YYYY h:mm:ss A'
const headings = ['Item', 'Quantity', 'Quantity Unit']

export function planSheet({ bomListReceiptData, ingListReceiptData, ppModalData: plan }: PrintedPlan): Sheet {
  const prepared = bomListReceiptData.map(item => [item.name, item.bomQuantity, item.bomUnitName])
  const ingredients = ingListReceiptData.map(item => [
    item.name,
    item.orderQuantity ?? item.bomQuantity,
    item.ingUnitName
  ])
  return {
    title: 'Production Planning Details',
    facts: [
      line('PP Time :', printedDate(plan.ppTimeStamp, MEDIUM_TIME)),
      line('PP Name :', plan.name),
      line('Create Date :', printedDate(plan.createdTs, MEDIUM_TIME))
    ],
    tables: [
      { title: 'Prepared Items', headings, rows: prepared.map(cells => ({ cells: cells.map(text) })) },
      { title: 'Ingredients', headings, rows: ingredients.map(cells => ({ cells: cells.map(text) })) }
    ],
    notes: [`Status : ${text(plan.status)}`]
  }
}
