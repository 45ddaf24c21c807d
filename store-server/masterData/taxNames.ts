import type { TaxDocument } from '../documents'
import type { DocumentStore } from '../documentStore'
import { refuse } from '../refusal'

/** "GST" may have many rates, but each once. */
export async function refuseKnownTax(maindb: DocumentStore, tax: TaxDocument): Promise<void> {
  const isSame = ({ deleted, id, name, percent }: TaxDocument) =>
    !deleted && id !== tax.id && name.toUpperCase() === tax.name.toUpperCase() && percent === tax.percent
  if ((await maindb.list<TaxDocument>('tax')).some(isSame))
    refuse(`There is a tax ${tax.name} ${tax.percent}% already.`)
}

/** Receipts and reports know a line's taxes by their names: a second one would take the place of the first. */
export async function refuseTwoOfOneName(maindb: DocumentStore, ...lists: (number[] | undefined)[]): Promise<void> {
  for (const ids of lists) {
    const taxes = await Promise.all((ids ?? []).map(id => maindb.get<TaxDocument>(`tax_${id}`)))
    const names = taxes.flatMap(tax => (tax && !tax.deleted ? tax.name.toUpperCase() : []))
    const twice = names.find((name, place) => names.indexOf(name) < place)
    if (twice) refuse(`Only one tax named ${twice} can be chosen.`)
  }
}
