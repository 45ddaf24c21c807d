import { describe, expect, it, vi } from 'vitest'
import type { MasterDataKit } from './applicationCommonSettingsSvc'
import type { FamilyMembers } from './families'
import type { FamilyForms } from './forms'
import { openKit } from '../../../test/harness/masterDataScreen'

interface Form {
  open: keyof FamilyMembers & `show${string}`
  typed: Partial<FamilyForms>
  submit(screen: MasterDataKit): void
  message: keyof FamilyMembers
  added: string
  /** When the window closes. */
  closes: 'when sent' | 'when answered' | 'never'
}

const forms: Form[] = [
  {
    open: 'showCategoryModel',
    typed: { CategoryStruct: { name: 'Tea' }, listOfSubCatInCat: [{ id: 3, name: 'Green' }] },
    submit: screen => screen.AddCategoryData(screen.CategoryStruct),
    message: 'CategoryStructMsg',
    added: 'Category successfully added',
    closes: 'when sent'
  },
  {
    open: 'showDiscountModel',
    typed: { DiscountStruct: { name: 'Rain', discount: 5 } },
    submit: screen => void screen.AddDiscountData(screen.DiscountStruct),
    message: 'DiscountStructMsg',
    added: 'Discount successfully added',
    closes: 'when answered'
  },
  {
    open: 'showTaxModel',
    typed: { TaxStruct: { name: 'VAT', percent: 5 } },
    submit: screen => screen.AddTaxData(screen.TaxStruct),
    message: 'TaxStructMsg',
    added: 'Tax successfully added',
    closes: 'when sent'
  },
  {
    open: 'showUnitModel',
    typed: { UnitStruct: { name: 'Box' } },
    submit: screen => void screen.AddUnitData(screen.UnitStruct),
    message: 'UnitStructMsg',
    added: 'Unit successfully added',
    closes: 'when answered'
  },
  {
    open: 'showChargesModal',
    typed: { addChargesStruct: { name: 'Service', percent: 5 } },
    submit: screen => void screen.AddChargesData(screen.addChargesStruct),
    message: 'chargesStructMsg',
    added: 'New Charge successfully added',
    closes: 'when sent'
  },
  {
    open: 'showSlabsModal',
    typed: { tempSlabData: { name: 'Shoes', taxName: 'GST', rates: [{ min: 0, max: 9, percent: 5 }] } },
    submit: screen => void screen.AddSlabsData(screen.tempSlabData),
    message: 'slabsStructMsg',
    added: 'New slab successfully added',
    closes: 'when sent'
  },
  {
    open: 'showProfilesModal',
    typed: {
      addProfilesStruct: { name: 'Bar' },
      profileCharges: [{ _id: 'charge_1', id: 1, name: 'Service', percent: 5 }]
    },
    submit: screen => screen.AddProfilesData(screen.addProfilesStruct),
    message: 'profilesStructMsg',
    added: 'New profile successfully added',
    closes: 'when sent'
  },
  {
    open: 'showPriceProfileModal',
    typed: { priceProfileStruct: { name: 'Party' } },
    submit: screen => void screen.addPriceProfile(screen.priceProfileStruct),
    message: 'priceProfileStructMsg',
    added: 'Price Profile successfully added',
    closes: 'never'
  },
  {
    open: 'showAddAttributeModal',
    typed: { addAttributeStruct: { name: 'Colour' }, attributeValues: ['Red'] },
    submit: screen => screen.createVaraint(screen.addAttributeStruct),
    message: 'attributeStructMsg',
    added: 'Attribute successfully added',
    closes: 'when sent'
  }
]

async function send({ open, typed, submit }: Form) {
  const opened = openKit()
  await opened.screen[open]()
  Object.assign(opened.screen, structuredClone(typed))
  submit(opened.screen)
  return { ...opened, request: opened.sent[0] }
}

describe.each(forms)('the form behind $open', form => {
  const { open, typed, message, added, closes } = form
  const formOf = (screen: MasterDataKit) =>
    Object.fromEntries(Object.keys(typed).map(field => [field, screen[field as keyof FamilyForms]]))

  it(`closes ${closes}, tells the success and is empty then`, async () => {
    const { screen, request, isWindowOpen } = await send(form)
    expect(isWindowOpen()).toBe(closes !== 'when sent')
    await request.answer()
    expect([isWindowOpen(), screen[message]]).toEqual([closes === 'never', added])
    await screen[open]()
    expect(formOf(screen)).not.toMatchObject(typed)
  })

  it('is there again, as it was typed, when the store server refuses', async () => {
    const { screen, services, request, isWindowOpen } = await send(form)
    await request.refuse('The shop is closed')
    expect(isWindowOpen()).toBe(true)
    expect(formOf(screen)).toEqual(typed)
    expect(services.popups.open.map(({ text }) => text)).toEqual(['The shop is closed'])
  })
})

it.each(forms)('the form behind $open is sent once, and again only after a refusal', async form => {
  const { screen, sent, request } = await send(form)
  Object.assign(screen, structuredClone(form.typed))
  form.submit(screen)
  expect(sent).toHaveLength(1)
  await request.refuse('Try again')
  form.submit(screen)
  expect(sent).toHaveLength(2)
})

it('an answer leaves alone what was typed into the form opened after it', async () => {
  const { screen, sent, isWindowOpen } = openKit()
  await screen.showUnitModel()
  void screen.AddUnitData({ name: 'Box' })
  screen.closeUnitModel()
  await screen.showUnitModel()
  screen.UnitStruct.name = 'Tray'
  await sent[0].answer()
  expect([screen.UnitStruct.name, isWindowOpen()]).toEqual(['Tray', true])
})

it('an answer that is no success tells none', async () => {
  const { screen, sent } = openKit()
  void screen.DeleteUnit({ _id: 'unit_1', id: 1, name: 'Box' })
  await sent[0].answer('Accepted')
  expect(screen.UnitStructMsg).toBe('')
})

it('an edit ends with its success, not with a refusal, and never closes another one', async () => {
  const [box, tray] = [1, 2].map(id => ({ _id: `unit_${id}`, id, name: `Unit ${id}` }))
  const { screen, sent } = openKit([box, tray])
  async function update(unit: typeof box) {
    const count = sent.length
    screen.enableEdit(0, unit)
    void screen.updateUnit(unit)
    await vi.waitUntil(() => sent.length > count)
    return sent[count]
  }
  await (await update(box)).refuse('No')
  expect(screen.showDesc).toBe(true)
  const slow = await update(box)
  screen.enableEdit(1, tray)
  await slow.answer()
  expect(screen.tempData).toEqual(tray)
  await (await update(box)).answer()
  expect(screen.showDesc).toBe(false)
})
