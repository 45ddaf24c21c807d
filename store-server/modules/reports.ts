import { detailedBuilders as detailed } from '../../src/reports/builders/detailedBuilders'
import { graphBuilders as graphs } from '../../src/reports/builders/graphBuilders'
import type { Builder } from '../../src/reports/builders/reportRun'
import { summaryBuilders as summaries } from '../../src/reports/builders/summaryBuilders'
import * as field from '../fields'
import { refuse } from '../refusal'
import { peopleLists } from '../reports/peopleLists'
import { reportFiles } from '../reports/reportFiles'
import { employeesOf, reportRequest, runReport } from '../reports/reportSource'
import { stockReport } from '../reports/stockReports'
import { restCall, type RestCalls, type Verb } from '../restCalls'

const ofReports = { verb: 'get', right: 'reports.view', onlyReads: true } as const

const report = (builder: Builder<unknown>) =>
  restCall({
    ...ofReports,
    input: reportRequest,
    answer: async (context, request) => ({ data: await runReport(context, builder, request) })
  })

/** These are answered without the wrapping `data`. */
const gstReport = (verb: Verb, builder: Builder<unknown>) =>
  restCall({
    ...ofReports,
    verb,
    input: reportRequest,
    answer: (context, request) => runReport(context, builder, { ...request, groupBy: 'hsn' })
  })

export const reports: RestCalls = {
  'reports/graphicalSummaryCategoriesGraphRestAPI': report(graphs.catGraphRep),
  'reports/graphicalSummaryCustomerGraphRestAPI': report(graphs.custGraphRep),
  'reports/graphicalSummaryDiscountGraphRestAPI': report(graphs.disGraphRep),
  'reports/graphicalSummaryEmployeeGraphRestAPI': report(graphs.empGraphRep),
  'reports/graphicalSummaryItemGraphRestAPI': report(graphs.itemsGraphRep),
  'reports/graphicalSummaryPaymentGraphRestAPI': report(graphs.paymentsGraphRep),
  'reports/graphicalSummarySaleGraphRestAPI': report(graphs.salesGraphRep),
  'reports/graphicalSummarySupGraphRestAPI': report(graphs.supGraphRep),
  'reports/graphicalSummaryTaxGraphRestAPI': report(graphs.taxesGraphRep),

  'reports/SummaryCategoryRestAPI': report(summaries.catSummRep),
  'reports/SummaryCustomerRestAPI': report(summaries.custSumRep),
  'reports/SummaryDiscountRestAPI': report(summaries.disSumRep),
  'reports/SummaryEmployeeRestAPI': report(summaries.empSumRep),
  'reports/SummaryItemRestAPI': report(summaries.itemsSumRep),
  'reports/SummaryPaymentRestAPI': report(summaries.paymentsSumRep),
  'reports/SummarySaleRestAPI': report(summaries.salesSumRep),
  'reports/SummarySupplierRestAPI': report(summaries.supSumRep),
  'reports/SummaryTaxesRestAPI': report(summaries.taxesSumRep),

  'reports/DetailedSaleRestAPI': report(detailed.salesDetReport),
  'reports/DetailedRecRestAPI': report(detailed.recDetReport),
  'reports/DetailedDisRestAPI': report(detailed.disDetRep),
  'reports/DetailedCustRestAPI': restCall({
    ...ofReports,
    input: reportRequest.extend({ customer: field.optional(field.id) }),
    async answer(context, { customer, ...request }) {
      if (!customer) refuse('Please choose a customer.')
      if (!(await context.maindb.get(`customer_${customer}`))) refuse('There is no such customer.')
      return { data: await runReport(context, detailed.custDetRep, { ...request, selectedCustomer: customer }) }
    }
  }),
  /** `emp` is a user name or an employee's number. */
  'reports/DetailedEmpRestAPI': restCall({
    ...ofReports,
    input: reportRequest.extend({ emp: field.optionalText }),
    async answer(context, { emp, ...request }) {
      if (!emp) refuse('Please choose an employee.')
      const employee = (await employeesOf(context)).find(({ name, person_id }) => [name, `${person_id}`].includes(emp))
      if (!employee) refuse('There is no such employee.')
      return { data: await runReport(context, detailed.empDetRep, { ...request, employee }) }
    }
  }),

  'reports/InventorySumRestAPI': restCall({
    ...ofReports,
    answer: async context => ({ data: await stockReport(context, false) })
  }),
  'reports/LowInventoryRestAPI': restCall({
    verb: 'get',
    right: ['reports.view', 'placeorder.view'],
    onlyReads: true,
    answer: async context => ({ data: await stockReport(context, true) })
  }),

  'reports/getGSTR1Report': gstReport('post', summaries.taxesSumRep),
  'reports/getGSTR2Report': gstReport('post', summaries.purTaxesSumRep),
  'reports/getGSTSummaryByHSN': gstReport('get', summaries.itemsSumRep),

  ...reportFiles,
  ...peopleLists
}
