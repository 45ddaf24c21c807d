/** The mode in which the campaign screen opens: at most one of the seven at a time. */
import type { Services } from '../core/services'

const MODES = [
  'birthdayCmp',
  'anniversaryCmp',
  'bbcCmp',
  'isCampaigns',
  'scheduleCmp',
  'feedbackCmp',
  'wisherCmp'
] as const
export type CampaignMode = (typeof MODES)[number]

type Setters = { [Mode in CampaignMode as `set${Capitalize<Mode>}`]: (value: boolean) => void }
type Getters = { [Mode in CampaignMode as `get${Capitalize<Mode>}`]: () => boolean }

interface InitRecord {
  init(): void
}

export interface CrmService extends Setters, Getters {
  /** No mode: the screen opens as a plain new campaign. */
  init(): void
  /** The flag that is set, if any. */
  getMode(): CampaignMode | undefined
  /** The open campaign screen registers how it starts again in another mode. */
  setInitFunctions(record: InitRecord): void
  /** Lets go of a screen that was left, with the thousands of customers that it holds. */
  forgetInitFunctions(init: InitRecord['init']): void
  triggerInitFunctions(): void
}

export function crmService(_services: Services): CrmService {
  let chosen: CampaignMode | undefined
  let openScreen: InitRecord | undefined

  const accessors = MODES.flatMap(mode => {
    const name = mode[0].toUpperCase() + mode.slice(1)
    return [
      [`set${name}`, (value: boolean) => void (chosen = value ? mode : undefined)],
      [`get${name}`, () => chosen === mode]
    ]
  })

  return {
    ...(Object.fromEntries(accessors) as Setters & Getters),
    init: () => void (chosen = undefined),
    getMode: () => chosen,
    setInitFunctions: record => void (openScreen = record),
    forgetInitFunctions(init) {
      if (openScreen?.init === init) openScreen = undefined
    },
    triggerInitFunctions: () => openScreen?.init()
  }
}
