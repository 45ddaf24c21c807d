/** Somebody has counted a shelf, and books what is missing or too much. The comment names the job. */
import type { InventoryDocument } from '../../../store-server/documents'
import { goodsToScan, type Goods } from '../../harness/scannedGoods'
import { differs, ofType, type Books, type Hands, type Job, type KindOfWrite } from '../kindOfWrite'
import { oneOf } from '../plan'

const CHANGES = [5, 12, -1, -3, 0.125]
const COMMENT = 'Shelf count'
/** A window that is still fading has told what came before. */
const TOLD = '.popup-window:not([class*="-leave-active"], [class*="-leave-active"] *)'
const OUTCOME = `document.querySelector('.flash-text')
  ? 'confirmed'
  : document.querySelector('${TOLD}')
    ? 'told'
    : document.querySelector('body:not(:has(.batch-row))') && 'gone'`

interface Count {
  item: Goods
  change: number
  comment: string
}

const countedMovements = ({ after }: Books) =>
  ofType<InventoryDocument>(after, 'inventory').flatMap(({ _id, transactions }) =>
    Object.values(transactions)
      .filter(({ trans_comment }) => trans_comment?.startsWith(COMMENT))
      .map(({ trans_comment, trans_inventory }) => ({ comment: trans_comment, of: _id, by: trans_inventory }))
  )

export const stockChange: KindOfWrite = {
  name: 'stock',
  tile: 'Items',
  calls: { completion: /items\/saveInventoryRestApi/ },
  screens: { batches: '.batch-row', itemDetails: '.item-facts', items: '[aria-label="Items menu"]' },
  storedText: /The stock change .*(is|was|may be) stored/,
  breaches: () => ({}),
  movements: countedMovements,

  prepare(documents, random) {
    const goods = goodsToScan(documents)
    let counts = 0
    return () =>
      countJob({ item: oneOf(goods, random), change: oneOf(CHANGES, random), comment: `${COMMENT} ${++counts}` })
  }
}

function countJob(count: Count): Job {
  const { change, comment, item } = count
  const own = (books: Books) => countedMovements(books).filter(movement => movement.comment === comment)
  return {
    key: comment,
    earlyScan: item.code,
    steps: hands => keeperSteps(hands, count),
    isStored: books => own(books).length > 0,
    harm: books => ({
      doubled: own(books).length > 1,
      wrongGoods: own(books).some(({ by, of }) => of !== `inventory_${item.id}` || differs(by, change))
    })
  }
}

function keeperSteps(hands: Hands, { change, comment, item }: Count): ReturnType<Job['steps']> {
  const { page, press } = hands
  let isOpened = false
  /** On a busy machine even the press may seem to fail that has saved it. */
  let mayBeStored = false
  const isStored = async () => {
    const isSo = mayBeStored && (await hands.isInBooks())
    if (isSo) await hands.finishAndStay()
    return isSo
  }

  return {
    async items() {
      if (await isStored()) return
      await page.getByPlaceholder('Search Item').fill(item.code)
      await page.keyboard.press('Enter')
      await page.locator('.item-card', { hasText: item.name }).getByText('View').click()
      isOpened = true
      await page.waitForSelector('.item-facts')
    },
    itemDetails: () => press('Update'),
    async batches() {
      // The window of the job before may still stand there.
      if (!isOpened) return press('Close')
      if (await isStored()) return
      await page.getByLabel('New Quantity(+/-)').fill(String(change))
      await page.getByLabel('Comment').fill(comment)
      await page.locator('.flash-text').waitFor({ state: 'detached' })
      // Watched from before the press: the confirmation stands for two seconds only.
      const outcome = page
        .waitForFunction(OUTCOME, undefined, { timeout: 15_000 })
        .then(handle => handle.jsonValue())
        .catch(() => 'none')
      mayBeStored = true
      await hands.pressToWrite('Save', 'completion')
      const isTold = (await outcome) === 'told'
      const question = page.locator('.popup-window', { hasText: 'The stock has changed' })
      // What others have moved meanwhile changes nothing of what this person has typed.
      if (isTold && (await question.count())) return question.getByRole('button').nth(1).click()
      // Whoever is told that it has failed goes by that.
      mayBeStored = !isTold
      if ((await outcome) === 'confirmed') await hands.finishAndStay()
    }
  }
}
