/*
 * Picks the notes that are switched on and have a text, in their printed order; an empty text
 * drops its note even when its switch is on. The sub note is left out here when the old head is in
 * use.
 */
import { switchedOn, type LabelledValue, type Receipt } from './receipt'

/** Notes below everything else; their texts are markup. */
export function footRows({ invoice, sale }: Receipt): LabelledValue[] {
  const note = (isShown: unknown, label: string, value = '') => ({ isShown: isShown && value, label, value })
  return switchedOn<LabelledValue>([
    note(invoice.showComment, 'Comment', sale.comments),
    note(invoice.showDeclarationNote, 'Declaration Note', invoice.declarationNote),
    note(invoice.showAdditionalNote, 'Additional Note', invoice.additionalNote),
    note(invoice.showSubNote && !invoice.oldHead, 'Sub Note', invoice.subNote),
    note(invoice.showReturnPolicy, 'Return Policy', invoice.returnPolicy),
    note(invoice.showTnC, 'Terms & Conditions', invoice.TnC)
  ])
}
