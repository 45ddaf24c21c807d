/** Calls that concern all data of the store server at once. */
import type { Services } from '../core/services'
import { call, restClient, type RestClient } from '../common/restClient'

/** How much a demonstration shop is to get. What has no value is left out. */
export type DemoAmounts = Partial<
  Record<
    | 'customers'
    | 'items'
    | 'employees'
    | 'suppliers'
    | 'sales'
    | 'receivings'
    | 'salesDuration'
    | 'receiveDuration'
    | 'years'
    | 'months'
    | 'weeks'
    | 'days'
    | 'customersAday'
    | 'suppliersAday'
    | 'employeesAday'
    | 'itemsAday'
    | 'salesTxnADay'
    | 'receiveTxnADay',
    number
  >
>

const calls = {
  reset: call<object, unknown>('POST', 'demoApp/resetTendrikDbs'),
  unfinishedSales: call<void, { paid: number }>('GET', 'backUpAndRestore/unfinishedSales'),
  createTimeMachineDataApi: call<DemoAmounts, unknown>('POST', 'demoApp/runDataCreator', {
    sends: ({ customers, suppliers, employees, items }: DemoAmounts) => ({
      customers,
      suppliers,
      employees,
      items,
      debug: false
    })
  }),
  createTransactionDataApi: call<DemoAmounts, unknown>('POST', 'demoApp/runTaxnsMaker', {
    sends: ({ sales, receivings, salesDuration, receiveDuration }: DemoAmounts) => ({
      sales,
      receivings,
      debug: false,
      salesDuration,
      receiveDuration
    })
  }),
  runTimeMachineApi: call<DemoAmounts, unknown>('POST', 'demoApp/runTimeMachine', {
    sends: ({
      customers,
      suppliers,
      employees,
      items,
      sales: _sales,
      receivings: _receivings,
      ...span
    }: DemoAmounts) => ({
      clientType: 'DeskTopApp',
      appType: 'retail',
      debug: false,
      isApplyRandomness: false,
      iCustomers: customers,
      iSuppliers: suppliers,
      iEmployees: employees,
      iItems: items,
      ...span
    })
  })
}

export interface DbManagersAndTimeMachineApis extends Omit<RestClient<typeof calls>, 'reset' | 'unfinishedSales'> {
  /** Ends the question that is asked before the shop's data goes: the money that may go with it. */
  lostPayments(): Promise<string>
  /** Empties the shop, then the device. */
  resetDataBaseApi(record?: object): Promise<void>
}

export function dbManagersAndTimeMachineApis(services: Services): DbManagersAndTimeMachineApis {
  const { reset, unfinishedSales, ...server } = restClient(services, calls)
  return {
    ...server,
    async lostPayments() {
      // A store server that can't tell it is no reason not to ask.
      const { paid } = await unfinishedSales().catch(() => ({ paid: 0 }))
      return paid
        ? `\nCustomers have paid ${services.displayFilters.money(paid)} for sales that are not completed yet. Complete them first, or these payments may be lost.`
        : ''
    },
    async resetDataBaseApi(record = {}) {
      await reset({ ...record, restart: true })
      // Not before the server has agreed: a refusal must cost the device nothing.
      await services.tendrikPouchSvc.clearLocalPouchDBStorage()
      services.appEvents.emit('appLogOut')
    }
  }
}
