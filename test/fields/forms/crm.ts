/*
 * Leads to the CRM's campaigns, templates, feedback forms, visits, loyalty rule and report
 * schedule, so that typed values can be followed into the calls. Each entry gives steps that are
 * run later with a device: open brings up the fields, then they are typed into, a go button is
 * pressed, and finish does what remains. tile and send build such steps from names, and the
 * campaign wizards share them. Whatever brings up more fields belongs in open, since the fields
 * are collected once it is done.
 */
import type { Name } from '../../harness/roadDevice'
import type { FieldDevice } from '../device'
import type { Form, Step } from '../form'
import { ownName, screenOf } from './steps'

/** A tile of the CRM's own home screen. */
const tile =
  (name: string, ...buttons: Name[]): Step =>
  async device => {
    await screenOf('app.promo')(device)
    await device.openTile(name)
    await device.rest()
    // Without buttons this does nothing, and the step ends on the tile's own screen.
    await device.tap(...buttons)
  }

/** The wizard's last step. */
const send =
  (button: string): Step =>
  async device => {
    // Some wizards do not ask for a template type. The count does not wait for the field, so the
    // screen must have come to rest before this step.
    if (await device.page.getByLabel('Select template type :').count())
      await device.choose('Select template type :', 'Birthday')
    await device.choose('Select template :', /CUSTOMER/)
    await device.tap(button)
  }

/**
 * Create schedule is two presses of Next away from the fields: the first is the form's go button,
 * the second is here. The wisher needs just one, and so uses send directly.
 */
async function createSchedule(device: FieldDevice): Promise<void> {
  await device.tap('Next')
  await send('Create schedule')(device)
}

/**
 * Leaves a question that is filled in but not yet created, for the forms that start from there.
 */
async function newFeedbackForm(device: FieldDevice): Promise<void> {
  await screenOf('app.feedback-form')(device)
  await device.type('Title', ownName())
  await device.type('Question', 'Was it good?')
}

export const crmForms: Record<string, Form> = {
  'campaign: birthday': {
    async open(device) {
      await tile('Birthday')(device)
      // Chosen before the typing starts, so that fields belonging to a scheduled campaign can be
      // among those collected.
      await device.choose('When to send SMS?', 'Schedule')
      await device.tap('Save this as a template ?')
    },
    go: ['Create']
  },
  'campaign: schedule': { open: tile('Schedule'), go: ['Next'], finish: createSchedule },
  'campaign: one more time': {
    async open(device) {
      await tile('Schedule')(device)
      // One time is already in the list when the typing begins, which tries the form in its second
      // round.
      await device.type('Time', '09:15')
      await device.tap('Add the time')
    },
    go: ['Next'],
    finish: createSchedule
  },
  'campaign: wisher': {
    async open(device) {
      await tile('Auto Wisher')(device)
      await device.choose('Type :', 'Birth Day')
    },
    go: ['Next'],
    finish: send('Create wisher')
  },
  'template: new': { open: tile('Templates'), go: ['Save'] },
  'template: change': {
    open: tile('Templates', /^Edit /),
    go: ['Update'],
    // The form for a new one beside it.
    except: /^(Template Type|Message)$/
  },
  'feedback form: new': {
    open: screenOf('app.feedback-form'),
    go: ['Create Question'],
    // Create Question may send nothing yet. This step is skipped if the calls already hold every
    // value.
    finish: device => device.tap('Submit Form')
  },
  'feedback form: answers': {
    async open(device) {
      await newFeedbackForm(device)
      await device.choose('Answer Type', 'Single Select Options')
      // The number of answers comes before the answers themselves, whose fields depend on it.
      await device.choose('No. of Answer(s)', '2')
      await device.type('Answer 1', 'Yes')
      await device.type('Answer 2', 'No')
    },
    go: ['Create Question'],
    finish: device => device.tap('Submit Form')
  },
  'feedback form: one more question': {
    async open(device) {
      await newFeedbackForm(device)
      // One question is created already, so Submit Form is the go button here and nothing is left
      // to finish.
      await device.tap('Create Question')
    },
    go: ['Submit Form']
  },
  'visit: new': {
    async open(device) {
      await screenOf('app.visit')(device)
      await device.page.locator('.visitor-cards .q-item').first().click()
      // A click on a locator does not wait for the calls it starts, as tap does, so the rest is
      // asked for.
      await device.rest()
    },
    except: /^(Start|End) Date/,
    go: ['Submit']
  },
  'visit: change': {
    async open(device) {
      await screenOf('app.visit')(device)
      await device.page.locator('tbody tr').first().getByLabel('Edit').click()
      await device.rest()
    },
    except: /^(Start|End) Date/,
    go: ['Update']
  },
  'loyalty rule': { open: screenOf('app.customersLoyality', 'Loyalty Point Rule') },
  // Of its date only the day is sent.
  'report schedule': { open: screenOf('app.autoReporter'), except: /^Day/ }
}
