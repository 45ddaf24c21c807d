/** The cards of the screen "Application Configurations": one for each family that the shop uses. */
import { watch } from 'vue'
import type { AppState } from '../../core/appState'
import type { MasterLists } from './masterLists'

export interface ConfigCard {
  name: string
  data: { comment: string; description: string; buttonValue: string }
  icon: string
  /** The list whose entries the card counts. */
  list?: keyof MasterLists
}

export interface Cards {
  AppConfig: ConfigCard[]
}

const card = (
  name: string,
  icon: string,
  comment: string,
  description: string,
  buttonValue: string,
  list?: keyof MasterLists
): ConfigCard => ({
  name,
  icon,
  data: { comment, description, buttonValue },
  list
})

const alwaysShown = [
  card(
    'Categories',
    'category',
    'Configure Categories info Here',
    'Name,Discription',
    'Change Categories Settings',
    'allCategories'
  ),
  card(
    'Discount',
    'local_offer',
    'Configure Discount info Here',
    'Name, Discount',
    'Change Discount Settings',
    'allDiscounts'
  ),
  card('Tax', 'percent', 'Configure Tax info Here', 'Name,Discription', 'Change Tax Settings', 'allTaxes'),
  card('Unit', 'straighten', 'Configure Unit info Here', 'Name, Discription', 'Change Unit Settings', 'allUnits'),
  card('Attributes', 'palette', 'Attribute Manager', 'color, size', 'Change', 'allVariantList')
]
const priceProfiles = card(
  'PriceProfiles',
  'price_change',
  'Configure Price Profiles info Here',
  'Name, Discription',
  'Change Price Profiles Settings',
  'allPriceProfiles'
)
const taxSlabs = card(
  'Tax Slabs',
  'stacked_bar_chart',
  'Configure Slabs info Here',
  'Name, Discription',
  'Change slabs Settings',
  'allSlabsList'
)
const charges = card(
  'Charges',
  'room_service',
  'Configure Charges info Here',
  'Name, Discription',
  'Change charges Settings',
  'allChargesList'
)
const settings = card('Settings', 'tune', 'Item Management settings', 'Settings of item management', 'Item Setings')

const hasPriceProfiles = ({ ConfigurationsData }: AppState) =>
  ConfigurationsData?.itemSettings?.enablePriceProfiles === true

export function installCards(screen: Cards, app: AppState): void {
  const lay = () => void (screen.AppConfig = configCards(app))
  lay()
  // Right after the login the screen may be quicker than the settings.
  if (!app.ConfigurationsData) watch(() => app.ConfigurationsData, lay, { once: true })
}

function configCards(app: AppState): ConfigCard[] {
  return [
    ...alwaysShown,
    ...(hasPriceProfiles(app) ? [priceProfiles] : []),
    ...(app.appType === 'retail' ? [taxSlabs] : []),
    ...(app.appType === 'restaurant' ? [charges] : []),
    settings
  ]
}

/** After the settings changed: the card comes at the end, or goes. */
export function checkPriceProfilesCard(screen: Cards, app: AppState): void {
  const others = screen.AppConfig.filter(({ name }) => name !== priceProfiles.name)
  const isShown = others.length < screen.AppConfig.length
  if (isShown !== hasPriceProfiles(app)) screen.AppConfig = isShown ? others : [...others, priceProfiles]
}
