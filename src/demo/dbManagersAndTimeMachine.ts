/** Tools for demonstration and development shops: empty one, fill one with invented data. */
import type { Services } from '../core/services'
import type { CommonValidationKit } from '../common/screenKit'
import type { DemoAmounts } from '../settings/dbManagersAndTimeMachineApis'

export interface DemoToolsScreen extends CommonValidationKit {
  /** One record for all sections: a number typed in one stands in the others too. */
  TMData: DemoAmounts
  resetDatabase(): Promise<void>
  createTimemachineData(amounts: DemoAmounts): Promise<void>
  createTransactionData(amounts: DemoAmounts): Promise<void>
  runTimemachine(amounts: DemoAmounts): Promise<void>
}

export function dbManagersAndTimeMachine(screen: DemoToolsScreen, services: Services): void {
  const {
    GOBACK,
    commonControllerValidationSvc,
    dbManagersAndTimeMachineApis: server,
    loadingOverlay,
    appEvents
  } = services
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  GOBACK.backButtonHandle()

  /** Gives whether it worked. */
  async function run(progress: string, work: () => Promise<unknown>): Promise<boolean> {
    loadingOverlay.show(progress)
    try {
      await work()
      return true
    } catch (error) {
      screen.handleError(error)
      return false
    } finally {
      loadingOverlay.hide()
    }
  }

  const fill = (progress: string, send: (amounts: DemoAmounts) => Promise<unknown>) => async (amounts: DemoAmounts) => {
    if (await run(progress, () => send(amounts))) screen.TMData = {}
  }

  Object.assign(screen, {
    TMData: {},
    async resetDatabase() {
      if (!(await screen.confirmLoss('Please Restart The Application After DB-RESET!!', 'Message', true))) return
      if (!(await run('Droping Dbs...', server.resetDataBaseApi))) return
      if (await screen.confirmLoss('Please Restart The Application NOW!!!', 'Message'))
        appEvents.emit('homeScreenWanted')
    },
    createTimemachineData: fill(
      'Creating Item/Suppliers/Customers/Employees in Dbs...',
      server.createTimeMachineDataApi
    ),
    createTransactionData: fill('Creating Sales/Receivings Txns in Dbs...', server.createTransactionDataApi),
    runTimemachine: fill('Started Time Machine', server.runTimeMachineApi)
  } satisfies Partial<DemoToolsScreen>)
}
