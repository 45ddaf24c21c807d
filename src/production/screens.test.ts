/*
 * Drives the screens for bills, stock updates and production plans as a user would, and checks
 * what the server has stored in the end. `openAt` opens a screen on a device with a test server
 * and adds shortcuts to the main database and the item cards. From there a test presses the
 * screen's methods, follows it to the next one with `arrivedAt`, and settles a dialog with
 * `answer`, which gives back the dialog's text. Several tests strike a call with a network fault
 * or change a document behind the open screen. The expected stocks build on the kitchen's opening
 * stock, such as 2 and 25 kg in the two batches of rice.
 */
import { describe, expect, it, vi } from 'vitest'
import type { StoreServerOptions } from '../../store-server/storeServer'
import { batchStock, GRAM, KG, KITCHEN } from '../../test/harness/kitchen'
import { strikeCall } from '../../test/harness/networkFaults'
import { openScreen } from '../../test/harness/openScreen'
import type { ItemDocument } from '../catalogue/itemDocuments'
import type { PlanDocument } from '../catalogue/productionDocuments'
import type { StateName } from '../core/screenStates'
import type { CreateBomScreen } from './bills/createBomCntrlr'
import type { PickingKit } from './pickingKit'
import type { CreateProdPlanScreen } from './plans/createProdPlanCntrlr'
import type { PlanListScreen } from './plans/productionPlanningCntrlr'
import type { PlanDetailsScreen } from './plans/productionPlanningDetailsCntrlr'
import type { UpdateStockScreen } from './updateStockCntrlr'

const { rice, dal, batter, pack, idli } = KITCHEN
const QUESTION = 'You will lose your changes'

async function openAt<Screen extends object>(state: StateName, shop?: StoreServerOptions) {
  const device = await openScreen<Screen>(state, { user: 'admin', shop })
  const { maindb } = device.server.databases
  return {
    ...device,
    maindb,
    card: (id: string) => device.services.itemDataSvc.getItemCollectionItemById(id)!,
    // Marks the document as deleted and keeps it in the database, as a plan with `deleted` set to
    // '1' is kept too. The spread carries the current revision along, without which the put would
    // be a conflict. The wait lets the device hear of the deletion before the test goes on.
    async deleteItem(id: string) {
      await maindb.put({ ...(await maindb.get(id)), deleted: '1' })
      await device.caughtUp()
    }
  }
}

describe('bills', () => {
  // Reaches the editor by way of the list, because the editor needs a picked item. The bill comes
  // in after the screen has opened, so the helper waits for it. `storedBill` reads the server's
  // document anew on each call and not the editor's copy.
  async function editorOf(id: string) {
    const device = await openAt<PickingKit>('app.bom')
    device.screen.pickItem(device.card(id))
    const editor = await device.arrivedAt<CreateBomScreen>('app.createBom')
    await vi.waitFor(() => expect(editor.bomData).toBeDefined())
    return { ...device, editor, storedBill: async () => (await device.maindb.get<ItemDocument>(id)).info.bomData }
  }

  it('lists the prepared items only, however far back they stand; the editor without one leads there', async () => {
    const { arrivedAt } = await openAt('app.createBom')
    const list = await arrivedAt<PickingKit>('app.bom')
    expect(list.categories().map(([, { name }]) => name)).toEqual(['Kitchen'])
    list.showCategory()
    expect(list.itemsList.map(({ _id }) => _id)).toEqual([batter, pack, idli])
  })

  // All four picks are made in the editor of the batter. The pack is refused because its own bill
  // contains batter, which would close a circle; the idli has no bill that could be costed or
  // exploded.
  it('turns away the item itself, a prepared item without a bill, one that is made of it, and variants', async () => {
    const { editor, card, answer, services } = await editorOf(batter)
    const jacket = services.itemDataSvc.fullItemsCollection.find(({ name }) => name === 'Rain Jacket')!
    for (const [id, text] of [
      [batter, 'You cannot add same item.'],
      [idli, 'Please create bom first for Steamed Idli, plate of 4 then add.'],
      [pack, 'Idli Batter Pack 500 g depends on Idli Batter. So you cannot add.'],
      [jacket._id, 'Rain Jacket has variants']
    ]) {
      await editor.pickItem(card(id))
      expect(await answer('Ok')).toContain(text)
    }
    // The two rows are the rice and the dal of the stored bill, so no refused pick has left
    // anything behind.
    expect(editor.rows).toHaveLength(2)
  })

  it('costs one unit, wants a factor, and sends the rest of the bill back as it was stored', async () => {
    const { editor, card, answer, storedBill } = await editorOf(batter)
    const before = await storedBill()
    // Dal is in the bill already: picking it again raises its quantity from 1 to 2 and adds no
    // second row.
    await editor.pickItem(card(dal))
    // The rows cost 360 together, and the stored factor of 10 makes that 36 for one unit. With an
    // empty factor the sum is divided by 1.
    expect(editor.costOfOne()).toBeCloseTo(36)
    editor.bomData!.factor = undefined
    expect(editor.costOfOne()).toBeCloseTo(360)
    await editor.saveBom()
    expect(await answer('Ok')).toContain('Factor should not be 0 or empty')

    editor.bomData!.factor = 12
    await editor.saveBom()
    const ingredient_info = [
      { ingredientsId: rice, orderQuantity: 3000, unitId: GRAM },
      { ingredientsId: dal, orderQuantity: 2, unitId: KG }
    ]
    expect(await storedBill()).toEqual({ ...before, avgTime: null, factor: 12, ingredient_info })
  })

  // The first Back leaves an untouched editor and must pass without a dialog, or the list would
  // not be reached. The second one comes after a pick and is cancelled, so the editor and its
  // change stay.
  it('asks before Back drops changes of a bill, and only then', async () => {
    const { card, answer, arrivedAt, services, storedBill } = await editorOf(batter)
    services.GOBACK.softBack()
    ;(await arrivedAt<PickingKit>('app.bom')).pickItem(card(batter))
    const editor = await arrivedAt<CreateBomScreen>('app.createBom')
    await editor.pickItem(card(dal))
    services.GOBACK.softBack()
    expect(await answer('Cancel')).toContain(QUESTION)
    await editor.saveBom()
    await arrivedAt('app.bom')
    // Saving ends the unsaved state: the way back to the list has left no dialog open, and the dal
    // picked before the cancelled Back is stored.
    expect([services.popups.open, (await storedBill())?.ingredient_info[1].orderQuantity]).toEqual([[], 2])
  })

  it('deletes a bill without a question', async () => {
    const { editor, storedBill, arrivedAt } = await editorOf(pack)
    await editor.deleteBom()
    await arrivedAt('app.bom')
    expect(await storedBill()).toBeUndefined()
  })

  it('has no more places for an endless list after 99', async () => {
    const { editor } = await editorOf(pack)
    editor.loadMore(2)
    expect([editor.placeholders, editor.noMoreItemsAvailable]).toEqual([[{ id: 0 }, { id: 1 }], false])
    editor.loadMore(99)
    expect(editor.noMoreItemsAvailable).toBe(true)
  })
})

describe('stock update', () => {
  // The first choice has no type to replace, so the row stays and no question comes. The later
  // changes would mix two types in one list, hence the question: Cancel keeps both type and row,
  // Ok takes the new type with an empty list.
  it('keeps the list at the first choice of a type, and asks before a change empties it', async () => {
    const { screen, card, answer } = await openAt<UpdateStockScreen>('app.updateStock')
    screen.pickItem(card(rice))
    screen.changeStockType('Wastage')
    screen.changeStockType('Add Back')
    expect(await answer('Cancel')).toContain('This will clear the cart , want to proceed ?')
    // The change is not awaited above, so the state is polled until the answer has taken effect.
    await vi.waitFor(() => expect([screen.stockType, screen.rows.length]).toEqual(['Wastage', 1]))
    screen.changeStockType('Add Back')
    await answer('Ok')
    await vi.waitFor(() => expect([screen.stockType, screen.rows.length]).toEqual(['Add Back', 0]))
  })

  it('asks before Back drops the list', async () => {
    const { screen, services, card, answer } = await openAt<UpdateStockScreen>('app.updateStock')
    screen.pickItem(card(rice))
    services.GOBACK.softBack()
    expect(await answer('Cancel')).toContain(QUESTION)
  })

  it('books no negative quantity, and a good one once for two taps', async () => {
    const { screen, card, server } = await openAt<UpdateStockScreen>('app.updateStock')
    screen.changeStockType('Wastage')
    screen.pickItem(card(rice))
    screen.rows[0].newStockQuantity = -1
    expect(screen.missing()).toBe('Every quantity must be above 0.')
    screen.rows[0].newStockQuantity = 30
    // Both taps start before either has finished. Taking 30 kg from 2 and 25 empties the first
    // batch and leaves the latest at -3, so stock may go below zero; a second booking would take
    // it further down.
    await Promise.all([screen.submit(), screen.submit()])
    expect(await batchStock(server, rice)).toEqual([0, -3])
  })

  // 3 kg of wastage take 2 from the first batch and 1 from the latest, so the latest goes from 25
  // to 24. It stays at 25 when the request never arrives, and drops to 23 when the booking is made
  // twice. The row stays only where the booking is in doubt, so that the user can still send it.
  it.each([
    ['the answer is lost', 'Ok', 'is stored: do not enter it again', 24, 0],
    ['the request is lost', 'Close', 'may be stored', 25, 1],
    ['the browser sends it twice', 'Ok', '3 Kg Kitchen Rice, loose is in the books twice', 23, 0]
  ] as const)('tells what is true when %s', async (fault, button, text, inLatest, rowsLeft) => {
    // With the call keys switched off, the server books a request that it gets twice a second
    // time, which the last case needs.
    const { screen, card, server, services, answer } = await openAt<UpdateStockScreen>('app.updateStock', {
      knowsCallKeys: false
    })
    screen.changeStockType('Wastage')
    screen.pickItem(card(rice))
    screen.rows[0].newStockQuantity = 3
    strikeCall(services.itemsServerApis, 'stockEntry', fault)
    await screen.submit()
    expect(await answer(button)).toContain(text)
    expect([(await batchStock(server, rice))[1], screen.rows.length]).toEqual([inLatest, rowsLeft])
  })

  it('names an item without a batch and books nothing', async () => {
    const { screen, card, server, maindb, caughtUp, answer } = await openAt<UpdateStockScreen>('app.updateStock')
    // Only the dal loses its batches. The rice in the same list is sound, and its unchanged stock
    // shows that a list is booked as a whole or not at all.
    await maindb.put({ ...(await maindb.get(dal)), batches: {} })
    await caughtUp()
    screen.changeStockType('Add Back')
    for (const id of [rice, dal]) screen.pickItem(card(id))
    await screen.submit()
    expect(await answer('Close')).toContain('Kitchen Dal, loose has no batch.')
    expect([await batchStock(server, rice), screen.rows.length]).toEqual([[2, 25], 2])
  })

  it('books on no variant that nobody has chosen', async () => {
    const { screen, services, answer } = await openAt<UpdateStockScreen>('app.updateStock')
    const jacket = services.itemDataSvc.fullItemsCollection.find(({ name }) => name === 'Rain Jacket')!
    // The spy lets calls through and only records them, so an empty list of calls proves that the
    // refusal came before anything was sent.
    const send = vi.spyOn(services.itemsServerApis, 'stockEntry')
    screen.changeStockType('Wastage')
    screen.pickItem(jacket)
    await screen.submit()
    expect([await answer('Close'), send.mock.calls]).toEqual([expect.stringContaining('Rain Jacket has variants'), []])
  })
})

describe('plans', () => {
  type Device = Awaited<ReturnType<typeof openAt<PlanListScreen>>>
  const planList = () => openAt<PlanListScreen>('app.productionPlanning')
  const quantities = (details: PlanDetailsScreen) => details.allIngredientsitem.map(row => row.orderQuantity)

  // Expects the device to be at the list of plans. A plan with the status 'create' passes through
  // the choice of dishes, where `change` can alter them, while an approved one opens its details
  // directly and never calls `change`.
  async function detailsOf(
    { services, arrivedAt }: Device,
    id: string,
    change?: (choice: CreateProdPlanScreen) => unknown
  ) {
    const plan = services.recipeDataSvc.getPPById(id)!
    await (await arrivedAt<PlanListScreen>('app.productionPlanning')).updateExistingProdPlanning(plan)
    if (plan.status === 'create') {
      const choice = await arrivedAt<CreateProdPlanScreen>('app.createProdPlan')
      // The stored dishes are loaded after the screen has opened. Going on before that would lead
      // to the details with an empty choice.
      await vi.waitFor(() => expect(choice.selectedBomList).not.toEqual([]))
      await change?.(choice)
      choice.goToProdPlanDetails()
    }
    const details = await arrivedAt<PlanDetailsScreen>('app.productionPlanningDetails')
    // Waits until stock, picks and costs are in the rows, so that a test starts from settled
    // figures.
    await details.costRows()
    return details
  }

  it('keeps edited quantities and the time of an unchanged plan, until "Reset" or a change', async () => {
    const device = await planList()
    const { ppTimeStamp } = await device.maindb.get<PlanDocument>('pp_2')
    const first = await detailsOf(device, 'pp_2')
    first.allIngredientsitem[0].orderQuantity = 4
    await first.deleteIngredient(1)
    await first.submitProPlaning()
    await device.caughtUp()
    // The 4 kg of rice take the 2 kg of the older batch at 36 and 2 kg of the latest at 40. The
    // deleted dal adds nothing. The time stamp stays because the dishes are the same.
    expect(await device.maindb.get('pp_2')).toMatchObject({ ppTimeStamp, total: 2 * 36 + 2 * 40 })

    const again = await detailsOf(device, 'pp_2')
    expect(quantities(again)).toEqual([4])
    // "Reset" explodes the bills again and drops the stored edit: the 10 packs need 1.5 kg of rice
    // and 0.5 kg of dal.
    await again.resetToPreviousState()
    expect(quantities(again)).toEqual([1.5, 0.5])
    // Leaves without submitting, so the stored row is still the edited 4 kg. Picking the pack once
    // more makes 11 of 10, and the new choice is exploded afresh to 1.1 times the quantities.
    await device.open('app.productionPlanning')
    expect(quantities(await detailsOf(device, 'pp_2', choice => choice.pickItem(device.card(pack))))).toEqual([
      1.65, 0.55
    ])
  })

  it('approves right after an edit with the picks of the new quantity, once', async () => {
    const device = await planList()
    const details = await detailsOf(device, 'pp_2')
    // Nothing costs the rows again between this edit and the approval, so the picks at hand are
    // still those for 1.5 kg. The approval has to renew them itself.
    details.allIngredientsitem[0].orderQuantity = 6
    await Promise.all([details.approveProdPlan(), details.approveProdPlan()])
    // 6 kg take the 2 kg of the first batch and 4 of the latest, 25 - 4 = 21. The 10 packs join
    // the 8 in stock. A second approval would show in both figures.
    expect([await batchStock(device.server, rice), await batchStock(device.server, pack)]).toEqual([[0, 21], [18]])
  })

  it('puts what was made into a batch of its own when the latest has expired', async () => {
    const device = await planList()
    const item = await device.maindb.get<ItemDocument>(pack)
    item.info.hasExpiryDate = true
    // Every batch has to be past its date, or a good one could still take in what was made.
    for (const batch of Object.values(item.batches)) batch.expiry = '2020-01-01'
    await device.maindb.put(item)
    const before = await batchStock(device.server, pack)
    await (await detailsOf(device, 'pp_2')).approveProdPlan()
    expect(await batchStock(device.server, pack)).toEqual([...before, expect.any(Number)])
  })

  // One pack is made on top of 8. With a lost answer, `sendPlan` finds the stored plan by its
  // `createdTs`, since a new plan has no id yet. When the request goes out twice, two plans with
  // that time arrive, and `watchForRepeat` tells of the second.
  it.each([
    ['the answer is lost', 'is stored: do not enter it again', [9]],
    ['the browser sends it twice', 'The plan is in the books twice', [10]]
  ] as const)('tells what became of a new plan when %s', async (fault, text, packs) => {
    const { screen, arrivedAt, answer, card, server, services } = await planList()
    screen.goToCreateProductionPlanning()
    const choice = await arrivedAt<CreateProdPlanScreen>('app.createProdPlan')
    await choice.pickItem(card(pack))
    choice.goToProdPlanDetails()
    const details = await arrivedAt<PlanDetailsScreen>('app.productionPlanningDetails')
    strikeCall(services.itemsServerApis, 'approveProductionPlan', fault)
    await details.approveProdPlan()
    // The screen returns to the list in both cases, because the plan is stored in both.
    await arrivedAt('app.productionPlanning')
    expect(await answer('Ok')).toContain(text)
    expect(await batchStock(server, pack)).toEqual(packs)
  })

  it('takes a quantity below 0 for 0, but is not approved with one that nobody can read', async () => {
    const device = await planList()
    const details = await detailsOf(device, 'pp_2')
    const before = await batchStock(device.server, rice)
    // Does what leaving the field does: the quantity is set first, then the prices are reckoned
    // again for that row.
    const leaveWith = async (quantity?: number) => {
      details.allIngredientsitem[0].orderQuantity = quantity
      await details.reCalculateAllPrice(details.allIngredientsitem[0])
      return details.allIngredientsitem[0].orderQuantity
    }
    // An empty field must not become 0: a 0 is an order for nothing and could be approved, while
    // `undefined` still blocks the approval.
    expect([await leaveWith(-5), await leaveWith(undefined)]).toEqual([0, undefined])
    await details.approveProdPlan()
    expect(await device.answer('Close')).toContain('Enter every quantity.')
    expect(await batchStock(device.server, rice)).toEqual(before)
  })

  // `sendPlan` sets the new status on the plan before the call goes out. If it were not put back,
  // the details would show a refused plan as approved.
  it('puts the status back after a refusal', async () => {
    const device = await planList()
    const details = await detailsOf(device, 'pp_2')
    vi.spyOn(device.services.itemsServerApis, 'approveProductionPlan').mockRejectedValueOnce('Not today.')
    await details.approveProdPlan()
    expect([await device.answer('Close'), details.pp.status]).toEqual([expect.stringContaining('Not today.'), 'create'])
  })

  // Each plan starts with the opposite status. The details are opened first and the document is
  // changed afterwards, so the screen was built on a status that no longer holds when the button
  // is pressed.
  it.each([
    ['pp_2', 'approved', 'approveProdPlan', 'is approved already'],
    ['pp_2', 'approved', 'submitProPlaning', 'is approved already'],
    ['pp_1', 'create', 'revertApprovedProdPlan', 'is not approved any more']
  ] as const)('of which another device made %s %s sends no %s', async (id, status, press, text) => {
    const device = await planList()
    const details = await detailsOf(device, id)
    await device.maindb.put({ ...(await device.maindb.get(id)), status })
    const { itemsServerApis } = device.services
    // Both calls are watched, since a press must not slip through by way of the other one either.
    const calls = [
      vi.spyOn(itemsServerApis, 'approveProductionPlan'),
      vi.spyOn(itemsServerApis, 'updateProductionPlan')
    ]
    await details[press]()
    expect(await device.answer('Close')).toContain(text)
    for (const call of calls) expect(call).not.toHaveBeenCalled()
  })

  it('asks before Back drops a choice of dishes or a typed quantity, and only then', async () => {
    const device = await planList()
    const { services, arrivedAt, answer, card } = device
    const { softBack } = services.GOBACK
    await detailsOf(device, 'pp_2')
    // Nothing was typed yet, so Back has to pass to the dishes without a question; the same holds
    // for the unchanged dishes further down.
    softBack()
    ;(await arrivedAt<CreateProdPlanScreen>('app.createProdPlan')).goToProdPlanDetails()
    const details = await arrivedAt<PlanDetailsScreen>('app.productionPlanningDetails')
    await details.costRows()
    details.allIngredientsitem[0].orderQuantity = 4
    softBack()
    expect(await answer('Ok')).toContain(QUESTION)

    // Ok gives up the typed quantity and goes one screen back, to the choice of dishes and not to
    // the list.
    await arrivedAt('app.createProdPlan')
    softBack()
    ;(await arrivedAt<PlanListScreen>('app.productionPlanning')).goToCreateProductionPlanning()
    await (await arrivedAt<CreateProdPlanScreen>('app.createProdPlan')).pickItem(card(pack))
    softBack()
    expect(await answer('Cancel')).toContain(QUESTION)
  })

  it('asks at the details before the menu drops the chosen dishes; Back keeps them unasked', async () => {
    const device = await planList()
    const { services, arrivedAt, answer, card } = device
    await detailsOf(device, 'pp_2')
    // A stored plan that was only looked at loses nothing, so the menu may leave at once and the
    // call can be awaited.
    await services.GOBACK.leave(() => services.navHandler.goToRoot())
    await arrivedAt('app.permitted_modules')

    ;(await device.open<PlanListScreen>('app.productionPlanning')).goToCreateProductionPlanning()
    const choice = await arrivedAt<CreateProdPlanScreen>('app.createProdPlan')
    await choice.pickItem(card(pack))
    choice.goToProdPlanDetails()
    await arrivedAt('app.productionPlanningDetails')
    // Not awaited, because the question has to be answered while the call is still under way. The
    // new plan is nowhere but in memory, so the menu would lose its dishes.
    void services.GOBACK.leave(() => services.navHandler.goToRoot())
    expect(await answer('Cancel')).toContain(QUESTION)
    services.GOBACK.softBack()
    expect((await arrivedAt<CreateProdPlanScreen>('app.createProdPlan')).selectedBomList).toHaveLength(1)
  })

  it('reverts a plan whose ingredient was deleted, but does not approve it again', async () => {
    const device = await planList()
    await device.deleteItem(dal)
    const approved = await detailsOf(device, 'pp_1')
    // A typed quantity must not reach the stock of an approved plan. The revert gives back the 3
    // kg that were booked, 2 + 3 = 5 in the first batch, and takes the batter that was made out
    // again.
    approved.allIngredientsitem[0].orderQuantity = 99
    await approved.revertApprovedProdPlan()
    expect([await batchStock(device.server, rice), await batchStock(device.server, batter)]).toEqual([[5, 25], [0]])

    // The device must first hear that the plan is back at 'create', or `detailsOf` would take the
    // way of an approved plan. The approval is then refused, as deleted dal can't be taken from
    // stock.
    await device.caughtUp()
    await (await detailsOf(device, 'pp_1')).approveProdPlan()
    expect(await device.answer('Close')).toContain('was deleted.')
  })

  it('filters by status', async () => {
    const { screen } = await planList()
    screen.searchFilterResultFun()
    expect(screen.isFilterShown).toBe(true)
    // Choosing a filter also closes the panel, which is why it is expected to be hidden at the
    // end. 'not approve' finds the plan with the status 'create'.
    const found = (['approved', 'not approve', 'All'] as const).map(choice => {
      screen.filterPpBy(choice)
      return screen.foundPlans().map(({ _id }) => _id)
    })
    expect([found, screen.isFilterShown]).toEqual([[['pp_1'], ['pp_2'], ['pp_1', 'pp_2']], false])
  })

  it('prints the stored ingredients from the list, and the rows on show from the details', async () => {
    const device = await planList()
    const print = vi.spyOn(device.services.printHelperSvc, 'printPPlaning')
    await device.screen.showReceiptModal(device.services.recipeDataSvc.getPPById('pp_1')!)
    const details = await detailsOf(device, 'pp_1')
    // This quantity is never saved, so 7 on the second receipt can only come from the rows on
    // show; the first one has the stored 3.
    details.allIngredientsitem[0].orderQuantity = 7
    await details.printPpReceipt()
    const bomListReceiptData = [{ name: 'Idli Batter', bomQuantity: 10, bomUnitName: 'Kg' }]
    // Each print has one argument, so flattening the calls gives one entry for each receipt. An
    // empty object asks only that a second ingredient is there. The quantity is called
    // `bomQuantity` from the list and `orderQuantity` from the details.
    expect(print.mock.calls.flat()).toMatchObject([
      {
        bomListReceiptData,
        ingListReceiptData: [{ bomQuantity: 3, ingUnitName: 'Kg' }, {}],
        ppModalData: { _id: 'pp_1' }
      },
      { bomListReceiptData, ingListReceiptData: [{ orderQuantity: 7, ingUnitName: 'Kg' }, {}] }
    ])
    expect(details.receiptModal?.isShown).toBe(true)
  })
})
