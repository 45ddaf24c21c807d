/*
 * Plays the supplier screen against one test server shared by the whole file: first the form, from
 * creating to deleting, then the list with its search, order, export and pages. Each test opens
 * its own screen through `openList`, acts through the screen's methods and answers dialogs by
 * their button. The list follows replication, so the first test waits with `caughtUp` before it
 * reads what a save or a deletion has changed.
 */
import { describe, expect, it, vi } from 'vitest'
import { noteFault } from '../../test/harness/faults'
import { strikeCall } from '../../test/harness/networkFaults'
import { openScreen, serverForTests } from '../../test/harness/openScreen'
import type { SuppliersScreen } from './SuppliersCntrlr'

const shop = serverForTests({ plain: noteFault })
const openList = (parameters?: object) =>
  openScreen<SuppliersScreen>('app.suppliers', { shop, parameters: { ...parameters } })
const companies = (screen: SuppliersScreen) => screen.suppliersList().map(({ company_name }) => company_name)

describe('the form', () => {
  it('creates a supplier whom the list then shows, changes and deletes the supplier', async () => {
    const { answer, caughtUp, screen, services } = await openList()
    await screen.addNewsuppliers('Lamp House')
    // This number has 14 characters, one short. The '5' added below completes it, and its leading
    // 33 is the state code that yields Tamil Nadu.
    Object.assign(screen.ElementStruct!, { first_name: 'Uma', gstin_number: '33ABCDE1234F1Z' })
    await screen.doAction()
    expect(await answer('Close')).toContain('GSTIN should be exactly 15 letters')
    screen.changeState((screen.ElementStruct!.gstin_number += '5'))
    // Two presses at once must store one supplier, which the list of exactly one name then proves.
    await Promise.all([screen.doAction(), screen.doAction()])
    await caughtUp()
    expect(companies(screen)).toEqual(['Lamp House'])

    await screen.addSupplierCheck(screen.suppliersList()[0])
    expect(screen.ElementStruct).toMatchObject({ state_name: 'Tamil Nadu', comments: '', credit_balance: 0 })
    await screen.showEditScreen(true)
    screen.ElementStruct!.company_name = 'Lamp House Ltd'
    await screen.doAction()
    await caughtUp()
    expect(companies(screen)).toEqual(['Lamp House Ltd'])

    await screen.addSupplierCheck(screen.suppliersList()[0])
    // Refuses once; the second attempt reaches the real call.
    vi.spyOn(services.supplierServerApis, 'deleteSupplierApi').mockResolvedValueOnce({ error: 'Not today' })
    // The deletion waits for the answer to its question, so both are started together.
    await Promise.all([screen.confirmSupplierDelete(), answer('Ok')])
    expect(await answer('Close')).toBe('Error\nNot today')
    await Promise.all([screen.confirmSupplierDelete(), answer('Ok')])
    // The quotation marks belong to the message, because `finishSupplier` puts it through
    // `JSON.stringify`.
    expect(screen.supplierSaveResultMsg).toBe('"Successfully Deleted Supplier"')
    await caughtUp()
    expect(companies(screen)).toEqual([])
  })

  it('finds the supplier after a lost answer, and hands it to an item form', async () => {
    const { answer, screen, services } = await openList()
    Object.assign(screen, { inItemsScreen: true, itemsCommonStruct: {} })
    await screen.addNewsuppliers('Wick Works')
    // The supplier does get stored, but the form never hears of it and has to look it up.
    strikeCall(services.supplierServerApis, 'createSupplierApi', 'the answer is lost')
    await screen.doAction()
    expect(await answer('Ok')).toContain('The supplier is stored')
    expect(screen.itemsCommonStruct).toEqual({
      supplier_id: screen.suppliersList()[0].person_id,
      supplierName: 'Wick Works'
    })
  })

  it('keeps a supplier who is owed something, also since the form was opened', async () => {
    const { answer, screen, services } = await openList()
    const send = vi.spyOn(services.supplierServerApis, 'deleteSupplierApi')
    await screen.showSuppliersDetails({ _id: 'supplier_1' })
    await screen.confirmSupplierDelete()
    expect(await answer('Close')).toBe('Warning\nThis supplier is having credit balance')
    // Makes the form out of date: its own check now passes, and the refusal has to come from a
    // balance that the form doesn't hold.
    screen.ElementStruct!.credit_balance = 0
    await Promise.all([screen.confirmSupplierDelete(), answer('Ok')])
    expect([await answer('Close'), screen.ElementStruct?.person_id]).toEqual([
      'Error\nThis supplier is having credit balance',
      1
    ])
    expect(send).not.toHaveBeenCalled()
  })

  it("reads the supplier's own purchases", async () => {
    const { screen } = await openList()
    await screen.showSuppliersDetails({ _id: 'supplier_2' })
    screen.getDefaultDate()
    // `getDefaultDate` has to come first, as it fills `tempDate`; the start then moves to 1
    // January 2020.
    screen.tempDate!.startDate = new Date(2020, 0, 1)
    await screen.getSalesData('purchases')
    expect(screen.history?.map(({ id }) => id)).toEqual([2, 16, 30])
  })

  it('is walked tab by tab, and no further than the ends', async () => {
    const { screen } = await openList()
    // On the first tab this does nothing, so the next step lands on the second tab.
    screen.sPreviousTabFun()
    screen.sNextTabFun()
    expect(screen).toMatchObject({ selectedTab: 'Personal Details', personal_details: true, basic_details: false })
    screen.selectTab(screen.supplierTabs.at(-1)!)
    screen.sNextTabFun()
    expect(screen.selectedTab).toBe('Statutory Info')
  })
})

describe('the list', () => {
  it('searches, also for those who do not match', async () => {
    const { screen } = await openList()
    const all = companies(screen)
    screen.showAllSupplier('kaveri wh')
    expect(companies(screen)).toEqual(['Kaveri Wholesale'])
    screen.showAllSupplier('!kaveri wh')
    expect(companies(screen)).toEqual(all.filter(name => name !== 'Kaveri Wholesale'))
    // An empty search finds everybody, so its opposite leaves nobody.
    screen.showAllSupplier('!')
    expect(companies(screen)).toEqual([])
  })

  it('is sorted by first name for a pick', async () => {
    const { screen } = await openList({ pick: { text: 'Add Supplier', take: vi.fn() } })
    // The empty array drops suppliers without a first name, who come last in the list and would
    // break the comparison.
    const names = screen.suppliersList().flatMap(({ first_name }) => first_name || [])
    expect(names).toEqual(names.toSorted())
  })

  it('is exported, read in pages, and opens the mail program', async () => {
    const { screen, services } = await openList()
    const save = vi.spyOn(services.fileSaver, 'saveText').mockResolvedValue()
    const mail = vi.spyOn(services.phonePrograms, 'writeEmail').mockReturnValue()
    screen.exportSuppliers()
    screen.sendEmail()
    expect(save.mock.calls[0][1]).toMatch(/^_id,person_id,.*spreadMedium\r\n.*Hilltop Farmers/)
    expect(mail).toHaveBeenCalledWith({ to: '', subject: 'Inventory Order', text: '' })
    const page = await services.supplierDataSvc.getFullSupplierJsonsInChunks({ skip: 1, limit: 2 })
    // Documents are ordered by id as text, so supplier_10 and supplier_11 follow supplier_1, which
    // the page skips.
    expect(page?.map(({ _id }) => _id)).toEqual(['supplier_10', 'supplier_11'])
  })
})
