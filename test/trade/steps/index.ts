import { deleteBill, editHeader, reprint } from './bills'
import { buy, deleteLine, interstate, partPayment, person, sell } from './checkout'
import { payDebt, readDues } from './credit'
import { openDelivery, sendHome } from './deliveries'
import { createItem, editItem, restock } from './items'
import { pressPlusOrMinus } from './plusMinus'
import { editPurchaseLine, receive } from './purchase'
import { giveBack } from './returns'
import { billDiscount, editSaleLine, park, scan } from './sale'
import { changeSettings, restart, signInAgain } from './shopLife'
import type { Step } from './step'
import { changeStock, countShelf, plan } from './stock'
import { cancelOrder, editKot, makeBill, nameGuest, orderAgain, sendKot } from './tables'

/** Every step, with how often it comes compared with the others. */
export const STEPS: Record<string, { weight: number; take: Step }> = {
  createItem: { weight: 5, take: createItem },
  editItem: { weight: 3, take: editItem },
  restock: { weight: 3, take: restock },
  scan: { weight: 12, take: scan },
  editSaleLine: { weight: 9, take: editSaleLine },
  pressPlusOrMinus: { weight: 6, take: pressPlusOrMinus },
  deleteLine: { weight: 1, take: deleteLine },
  billDiscount: { weight: 3, take: billDiscount },
  interstate: { weight: 1, take: interstate },
  person: { weight: 1, take: person },
  partPayment: { weight: 2, take: partPayment },
  park: { weight: 2, take: park },
  sell: { weight: 6, take: sell },
  receive: { weight: 6, take: receive },
  editPurchaseLine: { weight: 4, take: editPurchaseLine },
  buy: { weight: 4, take: buy },
  giveBack: { weight: 6, take: giveBack },
  payDebt: { weight: 2, take: payDebt },
  readDues: { weight: 2, take: readDues },
  deleteBill: { weight: 2, take: deleteBill },
  editHeader: { weight: 1, take: editHeader },
  reprint: { weight: 3, take: reprint },
  changeStock: { weight: 2, take: changeStock },
  countShelf: { weight: 1, take: countShelf },
  plan: { weight: 1, take: plan },
  sendKot: { weight: 7, take: sendKot },
  orderAgain: { weight: 5, take: orderAgain },
  editKot: { weight: 3, take: editKot },
  makeBill: { weight: 9, take: makeBill },
  nameGuest: { weight: 2, take: nameGuest },
  cancelOrder: { weight: 1, take: cancelOrder },
  sendHome: { weight: 3, take: sendHome },
  openDelivery: { weight: 4, take: openDelivery },
  changeSettings: { weight: 1, take: changeSettings },
  signInAgain: { weight: 1, take: signInAgain },
  restart: { weight: 1, take: restart }
}
