/** The loyalty programme: its period, and how many points a range of amounts earns. */
import type { Services } from '../../core/services'
import { withDifference } from '../../common/withDifference'
import { arrivalOf } from '../../common/writeOnce'
import { findPresent } from '../../store-link/databases/presentData'
import { installCrmKit, type CrmKit } from '../crmKit'
import type { LoyaltyDocument, PointRule } from '../crmRecords'
import { LOYALTY_ID, loyaltyOf, type Loyalty } from './loyaltyDataSvc'

const KINDS = [
  { key: 'point', name: 'Loyalty Point Rule', icon: 'loyalty', isOfCrmEdition: false },
  { key: 'redeem', name: 'Redeem Point Rule', icon: 'redeem', isOfCrmEdition: false },
  { key: 'visit', name: 'Visit Point Rule', icon: 'storefront', isOfCrmEdition: true }
]

export interface LoyaltyScreen extends CrmKit {
  allModules: typeof KINDS
  /** The kind of rule whose window is open; empty while none is. */
  state: string
  title: string
  /** The window's copy of the programme. */
  loyalty: Loyalty
  rule: Partial<PointRule>
  changeState(kind: string): void
  /** False when the typed rule overlaps another. One that is incomplete is left out. */
  addPointRule(): boolean
  deletePointRule(position: number): void
  saveLoyalty(): Promise<void>
  close(): void
}

export function loyaltyCntrlr(screen: LoyaltyScreen, services: Services): void {
  const { APPCONFIG, loyaltyDataSvc, loyaltyServerApis, modalViews } = services
  installCrmKit(screen, services)
  const modal = modalViews.create('Loyalty/rule', screen)

  let opened = loyaltyDataSvc.getLoyalty()

  /** Another device may have saved rules since the window opened. The typed one must not overlap those either. */
  async function takeOtherChanges(): Promise<void> {
    const stored = await findPresent<LoyaltyDocument>(services, LOYALTY_ID)
    screen.loyalty = withDifference(loyaltyOf(stored), opened, screen.loyalty)
    opened = loyaltyOf(stored)
  }

  const members: Omit<LoyaltyScreen, keyof CrmKit> = {
    allModules: KINDS.filter(kind => kind.isOfCrmEdition === (APPCONFIG.appName === 'crm')),
    state: '',
    title: '',
    loyalty: loyaltyDataSvc.getLoyalty(),
    rule: {},
    changeState(state) {
      if (screen.state) return
      const kind = KINDS.find(({ key }) => key === state)
      if (!kind) return screen.goBack()
      opened = loyaltyDataSvc.getLoyalty()
      Object.assign(screen, { state, title: kind.name, rule: {}, loyalty: loyaltyDataSvc.getLoyalty() })
      modal.show()
    },
    addPointRule() {
      const { rule, loyalty } = screen
      if (!isComplete(rule)) return true
      if (loyalty.pointRuleArray.some(kept => rule.min <= kept.max && rule.max >= kept.min)) {
        screen.showPopUp('Rule is already exists', 'Already Exists')
        return false
      }
      loyalty.pointRuleArray.push(rule)
      screen.rule = {}
      return true
    },
    deletePointRule: position => void screen.loyalty.pointRuleArray.splice(position, 1),
    saveLoyalty: () =>
      screen.runAlone(async () => {
        const typed = screen.rule
        const revision = loyaltyDataSvc.getLoyalty()._rev
        await takeOtherChanges()
        if (screen.state === 'point' && !screen.addPointRule()) return
        await screen.sendNow({
          call: () => loyaltyServerApis.saveLoyaltyApi(screen.loyalty),
          // Opened again before the new version is here, the window would save the old rules over it.
          accepted: () =>
            arrivalOf(() => loyaltyDataSvc.getLoyalty()._rev !== revision).then(screen.close, screen.close),
          refused() {
            opened = loyaltyDataSvc.getLoyalty()
            screen.loyalty.pointRuleArray = [...opened.pointRuleArray]
            screen.rule = typed
          }
        })
      }),
    close() {
      screen.state = ''
      modal.hide()
    }
  }
  Object.assign(screen, members)
}

const isComplete = (rule: Partial<PointRule>): rule is PointRule =>
  rule.min !== undefined && rule.max !== undefined && rule.points !== undefined && rule.min <= rule.max
