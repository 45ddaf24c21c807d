import { expect, it } from 'vitest'
import { noteFault } from '../../test/harness/faults'
import { openItems, UNITS, type ItemsDevice } from '../../test/harness/itemsScreen'
import { serverForTests } from '../../test/harness/openScreen'
import { unitRow } from './editor/records'

const shop = serverForTests({ plain: noteFault })
const { NOS, BOX } = UNITS

/** The member, a use of it, and what that gives. */
const members: [string, (items: ItemsDevice) => unknown, unknown][] = [
  [
    'comptConvPurchasePrice',
    ({ screen }) =>
      [12, 0].map(factor => {
        const item: { purchasePrice: number; convPurchasePrice?: number } = { purchasePrice: 24 }
        screen.itemUnits = [unitRow(BOX, NOS, factor)]
        screen.comptConvPurchasePrice(item)
        return [item.convPurchasePrice, screen.itemUnits[0].factor]
      }),
    [
      [2, 12],
      [24, 1]
    ]
  ],
  [
    'changePProfile',
    ({ screen }) => {
      const prices = (salesPrice: number) => [1, 2].map(profileId => ({ profileId, salesPrice }))
      screen.itemUnits = [
        { ...unitRow(BOX, NOS, 10), pProfilesData: prices(50) },
        { ...unitRow(NOS), pProfilesData: prices(1) }
      ]
      screen.changePProfile(NOS, BOX, 0, 2)
      return screen.itemUnits[1].pProfilesData.map(({ salesPrice }) => salesPrice)
    },
    [1, 5]
  ],
  [
    'askBeforeClrMUData',
    async ({ screen, begin, answer }) => {
      const form = await begin({})
      screen.askBeforeClrMUData(form)
      screen.addNew(0)
      screen.askBeforeClrMUData(form)
      await answer('Ok')
      return [form.multipleUnits, screen.itemUnits]
    },
    [false, [unitRow(NOS)]]
  ],
  [
    'validateAttributes',
    async ({ screen, begin }) => {
      await begin({ hasVariants: true, hasExpiryDate: true })
      screen.validateAttributes({ attrOpt: {} }, [], '', undefined)
      const wasRefused = screen.valueExp
      screen.itemUnits[0].mrp = 5
      screen.validateAttributes({ attrOpt: {} }, [], '', new Date(), true)
      return [wasRefused, screen.attributeOptionsArray.length, screen.itemUnits[0].mrp]
    },
    [true, 1, 0]
  ],
  [
    'validateAttributeAddFields',
    ({ screen }) =>
      [1, 0].map(quantity =>
        screen.validateAttributeAddFields({ attrOpt: {}, purchasePrice: 1, mrp: 1, sellingPrice: 1, quantity })
      ),
    [true, false]
  ],
  [
    'addNewTax and removeTax',
    ({ screen }) => (
      screen.addNewTax(),
      screen.addNewTax(),
      screen.removeTax(0),
      screen.addNewTax(true),
      [screen.taxes, screen.myItem.taxes]
    ),
    [[{ id: 'tax2' }], [{ id: 'tax1' }]]
  ],
  [
    'expandUnit and expandProfilePrices',
    ({ screen }) => (
      screen.expandUnit(0, true),
      screen.expandProfilePrices(true),
      [screen.showProfileDetails, screen.expandProfiles]
    ),
    [false, false]
  ],
  [
    'setSubCatListFrView',
    ({ screen }) => (
      screen.setSubCatListFrView(1),
      screen.tempSetSubCatList.map(({ id }) => id).join() === screen.categoryList[1].doc.subCat?.join()
    ),
    true
  ],
  [
    'initWarrantyDetails',
    ({ screen }) => (screen.initWarrantyDetails(screen.ItemStruct), screen.ItemStruct),
    { warranty: '', warrantyTerms: '' }
  ],
  [
    'changeUnit',
    async ({ screen, view }) => {
      const { batch } = await view('Rain Jacket')
      screen.changeUnit(BOX, NOS)
      return Object.keys(batch!.unitsInfo)
    },
    [String(BOX)]
  ],
  [
    'saveInventory',
    async ({ screen, listed, stored }) => {
      const { id, quantity = 0 } = listed('Onion')
      await screen.saveInventory({ item_id: id, newquantity: 2, trans_comment: null })
      return Math.round((await stored('Onion')).inventory.quantity - quantity)
    },
    2
  ],
  [
    'addItem2CartExpiryCheck',
    async ({ screen, listed, answer }) => {
      void screen.addItem2CartExpiryCheck({
        ...listed('Onion'),
        expiry_date: '2020-01-01 00:00:00',
        unit_price: '0.00'
      })
      return [await answer('Ok'), await answer('Ok')]
    },
    [expect.stringContaining('This Item is Expired.'), "can't add OTG item to Kit cart\nOTG item can't be added"]
  ],
  [
    'addItem2Cart',
    async ({ screen, bodies, services }) => {
      const sent = bodies()
      await screen.addItem2Cart(1)
      return [sent(), services.navHandler.getCurrentState()]
    },
    [[{ item: 1 }], 'app.permitted_modules']
  ]
]

it.each(members)('%s works without a control', async (_member, use, result) => {
  expect(await use(await openItems({ shop }))).toEqual(result)
})

it('exportDataFormat gives a row for each batch and each further serial unit', async () => {
  const { screen, services, listed } = await openItems({ shop })
  const [iron, powder] = ['Dry Iron 1000 W', 'Washing Powder 1 kg'].map(listed)
  const full = await Promise.all([powder, iron].map(({ _id }) => services.itemDataSvc.getFullItemJson(_id)))
  const [boxed, first, ...further] = (await screen.exportDataFormat(full.filter(item => item !== undefined))).itemsArray

  expect(boxed).toMatchObject({
    ...{ Name: powder.name, 'Purchase Unit Name': 'Box', 'Conversion Factor': 12, 'Selling Unit Name': 'Nos' },
    ...{ MRP: 90, 'Selling Price': 84, OTG: '', 'Quorvane Market': 'Yes', 'GST Sales Taxes%': 18 }
  })
  expect(Object.keys(boxed)).not.toContain('unitsInfo')
  expect([first.Quantity, further.length + 1]).toEqual([iron.quantity, iron.quantity])
  expect(further[0]).toMatchObject({ Name: '', 'SERIAL NUMBER': expect.stringMatching(/^DI10/) as string })
})
