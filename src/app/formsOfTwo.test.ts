/**
 * Two people have the same form open. Each changes one thing, and both changes are stored, also while this device
 * hears nothing of the other.
 */
import { expect, it, vi } from 'vitest'
import { KITCHEN } from '../../test/harness/kitchen'
import { holdReplica } from '../../test/harness/networkFaults'
import { serverForTests, signedInDevice, type TestDevice } from '../../test/harness/openScreen'
import type { ItemDocument } from '../catalogue/itemDocuments'
import type { PlanDocument } from '../catalogue/productionDocuments'
import { CAMPAIGN_MODES } from '../crm/crmEntries'
import type { CampaignScreen } from '../crm/campaign/promoCntrlr'
import type { Campaign, LoyaltyDocument, Visit } from '../crm/crmRecords'
import type { LoyaltyScreen } from '../crm/loyalty/loyaltyCntrlr'
import type { VisitsScreen } from '../crm/visitsCntrlr'
import type { CustomersScreen } from '../customers/CustomersCntrlr'
import type { CustomerDocument } from '../customers/customerRecords'
import type { ItemsScreen } from '../items/ItemsCntrlr'
import type { MasterDataKit } from '../master-data/kit/applicationCommonSettingsSvc'
import type { SlabDocument } from '../master-data/masterDocuments'
import type { CreateBomScreen } from '../production/bills/createBomCntrlr'
import type { PickingKit } from '../production/pickingKit'
import type { CreateProdPlanScreen } from '../production/plans/createProdPlanCntrlr'
import type { PlanListScreen } from '../production/plans/productionPlanningCntrlr'
import type { PlanDetailsScreen } from '../production/plans/productionPlanningDetailsCntrlr'

/**
 * Both people meet on this one server: the device signs in to it, while the tests write to its
 * maindb directly in the place of the other person.
 */
const shop = serverForTests()

/**
 * One kind of form, with the change made on the device, the change made on the server, and the
 * outcome that proves neither has overwritten the other.
 */
interface Form {
  /** The stored document. */
  id: string
  /** Opens the form and changes something. Gives what saves it. */
  edit(device: TestDevice): Promise<() => unknown>
  /** What somebody else stores meanwhile. */
  theirs(stored: never): void
  /** What is in the document afterwards. */
  both: object
}

const JACKET = 'item_1'

/**
 * The key completes the title of the first test, and later tests pick single forms by it, so
 * renaming one means renaming it there too.
 */
const forms: Record<string, Form> = {
  'a customer': {
    id: 'customer_5',
    // The customer is stored on the server first, and the device has to catch up before the screen
    // opens, so that the form starts from a document that both sides know.
    async edit(device) {
      const lata = { _id: 'customer_5', person_id: 5, first_name: 'Lata', phone_number: '9845040000' }
      await device.server.databases.maindb.put(lata)
      await device.caughtUp()
      const screen = await device.open<CustomersScreen>('app.customers')
      await screen.showCustomerDetails(lata)
      await screen.showEditScreen(true)
      screen.ElementStruct!.comments = 'Likes tea'
      return screen.doAction
    },
    // Each of these changes the given copy in place; void drops the value of the assignment, as
    // nothing is to be returned.
    theirs: (customer: CustomerDocument) => void (customer.credit_limit = 700),
    both: { comments: 'Likes tea', credit_limit: 700 }
  },
  'an item': {
    id: JACKET,
    // The save is wrapped in a function because updateItem needs the item as its argument, and the
    // test calls what it gets here without any.
    async edit(device) {
      const screen = await device.open<ItemsScreen>('app.items')
      await screen.showItemDetails(device.services.itemDataSvc.getItemCollectionItemById(JACKET)!)
      screen.myItem.description = 'Mine'
      return () => screen.updateItem(screen.myItem)
    },
    theirs: ({ info }: ItemDocument) => void (info.reorderLevel = 77),
    both: { info: { description: 'Mine', reorderLevel: 77 } }
  },
  'a bill of materials': {
    id: KITCHEN.batter,
    // Picking the item in the list leads on to a second screen, which fills its rows later.
    // Changing a row before both are there would fail or be lost under the loaded ones.
    async edit(device) {
      const list = await device.open<PickingKit>('app.bom')
      list.pickItem(device.services.itemDataSvc.getItemCollectionItemById(KITCHEN.batter)!)
      const screen = await device.arrivedAt<CreateBomScreen>('app.createBom')
      await vi.waitFor(() => expect(screen.rows).toHaveLength(2))
      screen.rows[0].orderQuantity = 2500
      return screen.saveBom
    },
    // This touches the second ingredient while the form changes the first. A save that wrote the
    // whole list back would lose the 3, so the merge has to go down to the single row: 2500 and 3
    // must both stand.
    theirs: ({ info }: ItemDocument) => void (info.bomData!.ingredient_info[1].orderQuantity = 3),
    both: { info: { bomData: { ingredient_info: [{ orderQuantity: 2500 }, { orderQuantity: 3 }] } } }
  },
  'a production plan': {
    id: 'pp_2',
    // The form calls the amount orderQuantity, but the stored plan has it as quantity in
    // ingredientList, where the 4 must turn up. The empty object in the expected list stands for a
    // second ingredient with whatever content, as toMatchObject compares the length of arrays too.
    async edit(device) {
      const screen = await planDetails(device)
      screen.allIngredientsitem[0].orderQuantity = 4
      return screen.submitProPlaning
    },
    theirs: (plan: PlanDocument) => void (plan.name = 'Theirs'),
    both: { name: 'Theirs', ingredientList: [{ quantity: 4 }, {}] }
  },
  'a tax slab': {
    id: 'slab_1',
    // The slab is looked up by its id because enableEdit wants its position in the list. The edit
    // then goes to tempData, and that same object is handed to the save.
    async edit(device) {
      const screen = await device.open<MasterDataKit>('app.appSettingConfig')
      const position = screen.allSlabsList.findIndex(({ _id }) => _id === 'slab_1')
      screen.enableEdit(position, screen.allSlabsList[position])
      const edited = screen.tempData as SlabDocument
      edited.rates[0].percent = 3
      return () => screen.updateSlabsData(edited)
    },
    // Each side changes another rate of the same slab. The expectation uses arrayContaining, so 3
    // and 13 must both be there, in whatever order the rates are stored.
    theirs: (slab: SlabDocument) => void (slab.rates[1].percent = 13),
    both: {
      rates: expect.arrayContaining([
        expect.objectContaining({ percent: 3 }),
        expect.objectContaining({ percent: 13 })
      ]) as unknown
    }
  },
  'the loyalty programme': {
    id: 'loyalty',
    // The new rule covers 801 to 900 and the other person's covers 601 to 700, so the two do not
    // overlap. With the rule stored before, the merged list must give 5, 7 and 9 points, in the
    // order of the ranges.
    async edit(device) {
      const screen = await device.open<LoyaltyScreen>('app.customersLoyality')
      screen.changeState('point')
      screen.rule = { min: 801, max: 900, points: 9 }
      return screen.saveLoyalty
    },
    theirs: ({ pointRuleArray }: LoyaltyDocument) => void pointRuleArray!.push({ min: 601, max: 700, points: 7 }),
    both: { pointRuleArray: [{ points: 5 }, { points: 7 }, { points: 9 }] }
  },
  'a visit': {
    id: 'visit_1',
    // The visit is opened for editing only once the screen has finished reading the customers.
    async edit(device) {
      const screen = await device.open<VisitsScreen>('app.visit')
      await vi.waitFor(() => expect(screen.isReadingCustomers).toBe(false))
      await screen.edit(screen.visits.find(({ _id }) => _id === 'visit_1')!)
      screen.visit.comments = 'Mine'
      return screen.confirmEdit
    },
    theirs: (visit: Visit) => void (visit.total = 77),
    both: { comments: 'Mine', total: 77 }
  },
  'a campaign': {
    id: 'cmp_3',
    // The mode is chosen on the service before the screen opens. The form holds the event's time
    // as a Date, while the stored campaign is expected to have it as a number of milliseconds.
    async edit(device) {
      CAMPAIGN_MODES.campaigns(device.services.crmService)
      const screen = await device.open<CampaignScreen>('app.campaign')
      await vi.waitFor(() => expect(screen.isReadingCustomers).toBe(false))
      await screen.campaignDetails(screen.campaigns.find(({ _id }) => _id === 'cmp_3')!)
      screen.campaign.eventDateTime = new Date('2100-01-01')
      return screen.updateCampaign
    },
    theirs: (campaign: Campaign) => void (campaign.message = 'Theirs'),
    both: { message: 'Theirs', eventDateTime: +new Date('2100-01-01') }
  }
}

/**
 * Walks through the screens as a user would: list of plans, choice of bills, details. The choice
 * fills its list of bills after it has opened, so going on before that would take no bills along.
 * It returns once the cost rows have been worked out.
 */
async function planDetails(device: TestDevice): Promise<PlanDetailsScreen> {
  const list = await device.open<PlanListScreen>('app.productionPlanning')
  await list.updateExistingProdPlanning(device.services.recipeDataSvc.getPPById('pp_2')!)
  const choice = await device.arrivedAt<CreateProdPlanScreen>('app.createProdPlan')
  await vi.waitFor(() => expect(choice.selectedBomList).not.toEqual([]))
  choice.goToProdPlanDetails()
  const details = await device.arrivedAt<PlanDetailsScreen>('app.productionPlanningDetails')
  await details.costRows()
  return details
}

// The order matters. The form is opened and changed first, then the replica is held, and only then
// is the other change stored, so the device saves without having heard of it. The stored document
// is cloned before it is changed, and the clone keeps its _rev, without which the database would
// refuse the put.
it.each(Object.entries(forms))('%s keeps what both have changed', async (_name, { id, edit, theirs, both }) => {
  const device = await signedInDevice({ shop })
  const { maindb } = shop.server.databases
  const save = await edit(device)
  holdReplica(device.services)
  const stored = structuredClone(await maindb.get(id))
  theirs(stored as never)
  await maindb.put(stored)
  await save()
  expect(await maindb.get(id)).toMatchObject(both)
})

// Approval is the case where merging is not enough: the quantities on the screen are no longer
// those stored. The plan must keep its status "create" and the other person's raised quantity, and
// the user is told why.
it('does not approve quantities of a plan that somebody else has changed', async () => {
  const device = await signedInDevice({ shop })
  const { maindb } = shop.server.databases
  const details = await planDetails(device)
  const plan = structuredClone(await maindb.get<PlanDocument>('pp_2'))
  plan.bomList[0].quantity++
  await maindb.put(plan)
  await details.approveProdPlan()
  expect(await device.answer('Close')).toContain('Somebody else has changed the quantities')
  expect(await maindb.get('pp_2')).toMatchObject({ status: 'create', bomList: plan.bomList })
})

// Storing the document with _deleted is how the database marks a removal. The replica is held
// before that, so the device finds out only while saving, and has to say so rather than bring the
// document back.
it.each(['a visit', 'a campaign', 'a production plan'])('%s says that somebody else has deleted it', async name => {
  const { id, edit } = forms[name]
  const device = await signedInDevice({ shop })
  const { maindb } = shop.server.databases
  const save = await edit(device)
  holdReplica(device.services)
  await maindb.put({ ...(await maindb.get(id)), _deleted: true })
  await save()
  expect(await device.answer('Close')).toContain('deleted in the meantime')
})

// The rules are removed before the device signs in, so its form starts from nothing. Both sides
// then create the document under the same id, and the save meets one that it did not expect. Only
// 7 and 9 points remain, as the 5 went with the removed document.
it('two people who enter the shop’s first loyalty rules both keep theirs', async () => {
  const { id, edit } = forms['the loyalty programme']
  const { maindb } = shop.server.databases
  const { _rev } = await maindb.get(id)
  await maindb.remove(id, _rev)
  const device = await signedInDevice({ shop })
  const save = await edit(device)
  holdReplica(device.services)
  await maindb.put({ _id: id, pointRuleArray: [{ min: 601, max: 700, points: 7 }] })
  await save()
  expect(await maindb.get(id)).toMatchObject({ pointRuleArray: [{ points: 7 }, { points: 9 }] })
})
