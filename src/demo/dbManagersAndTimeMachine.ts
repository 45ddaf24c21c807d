/** Tools for demonstration and development shops: empty one, fill one with invented data. */
import type { Services } from '../core/services'
import type { CommonValidationKit } from '../common/screenKit'
import { writeOnce } from '../common/writeOnce'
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
  const { GOBACK, commonControllerValidationSvc, dbManagersAndTimeMachineApis: server, appEvents } = services
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  GOBACK.backButtonHandle()

  // Builds the handler of one section from its progress text and its server call, so that the
  // three sections differ in nothing else.
  const fill = (progress: string, send: (amounts: DemoAmounts) => Promise<unknown>) => (amounts: DemoAmounts) =>
    screen.runAlone(async () => {
      const answer = await writeOnce(services, { what: 'The new data', send: () => send(amounts) })
      // Reached only when writeOnce() returns: if it throws, the typed numbers stay on the screen.
      // The sections share this record, so a run of one empties the fields of the others too.
      screen.TMData = {}
      // It names the logins that were made, which somebody should know of.
      const { message } = (answer ?? {}) as { message?: string }
      if (message) services.popups.tell('Done', message)
    }, progress)

  async function reset(): Promise<void> {
    const question = 'All data of the shop will be deleted. Are you Sure?'
    // The result of lostPayments() is part of the question, so it is fetched before the popup
    // opens. A refusal here or at the next question ends the reset before anything is deleted.
    if (!(await screen.confirmLoss(question + (await server.lostPayments()), 'Warning'))) return
    if (!(await screen.confirmLoss('Please Restart The Application After DB-RESET!!', 'Message'))) return
    await services.loadingOverlay.during('Droping Dbs...', server.resetDataBaseApi)
    // The data are already gone at this point: the answer decides only whether the home screen is
    // asked for.
    if (await screen.confirmStep('Please Restart The Application NOW!!!', 'Message')) appEvents.emit('homeScreenWanted')
  }

  Object.assign(screen, {
    TMData: {},
    // No progress text is given here, as reset() puts its own around the deletion alone and not
    // around the questions.
    resetDatabase: () => screen.runAlone(reset),
    createTimemachineData: fill(
      'Creating Item/Suppliers/Customers/Employees in Dbs...',
      server.createTimeMachineDataApi
    ),
    createTransactionData: fill('Creating Sales/Receivings Txns in Dbs...', server.createTransactionDataApi),
    runTimemachine: fill('Started Time Machine', server.runTimeMachineApi)
  } satisfies Partial<DemoToolsScreen>)
}
