/** A plan is stored once, also when the network loses the request or its answer. */
import type { PlanStatus, SentPlan } from '../../catalogue/productionDocuments'
import { arrivalOf, tellOfRepeat, writeOnce } from '../../common/writeOnce'
import type { Services } from '../../core/services'

/** The link that was reset may keep the replica behind for minutes. */
const REPEAT_PATIENCE_MS = 600_000

/** Gives the plan the status that it is sent for. After a failure it has the one from before. */
export async function sendPlan(
  services: Services,
  plan: SentPlan,
  status: PlanStatus,
  call: (plan: SentPlan) => Promise<unknown>
): Promise<void> {
  const { recipeDataSvc } = services
  const statusBefore = plan.status ?? 'create'
  const isThisPlan = ({ _id, createdTs }: SentPlan) => (plan._id ? _id === plan._id : createdTs === plan.createdTs)
  const findStored = () => recipeDataSvc.getAllPPs().find(isThisPlan)
  const before = findStored()
  // A new plan whose answer was lost may have arrived since: it must not be stored a second time.
  plan._id ??= before?._id ?? null
  plan.status = status
  if (!plan._id) watchForRepeat(services, isThisPlan)
  try {
    await writeOnce(services, {
      what: 'The plan',
      send: () => call(plan),
      check: () => arrivalOf(() => findStored() !== before && findStored()?.status === status)
    })
  } catch (failure) {
    plan.status = statusBefore
    throw failure
  }
}

function watchForRepeat(services: Services, isThisPlan: (plan: SentPlan) => boolean): void {
  const remedy = 'Delete one of the two in the list of plans. If it is approved, press its "Revert Approve" first.'
  arrivalOf(() => services.recipeDataSvc.getAllPPs().filter(isThisPlan)[1], REPEAT_PATIENCE_MS).then(
    () => tellOfRepeat(services, 'The plan', 2, remedy),
    () => {}
  )
}
