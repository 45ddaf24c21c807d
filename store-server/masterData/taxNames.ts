import type { TaxDocument } from '../documents'
import type { DocumentStore } from '../documentStore'
import { refuse } from '../refusal'

/** Receipts and reports know a line's taxes by their names: a second one would take the place of the first. */
export async function refuseTwoOfOneName(maindb: DocumentStore, ...lists: (number[] | undefined)[]): Promise<void> {
  for (const ids of lists) {
    const taxes = await Promise.all((ids ?? []).map(id => maindb.get<TaxDocument>(`tax_${id}`)))
    const names = taxes.flatMap(tax => (tax && !tax.deleted ? tax.name.toUpperCase() : []))
    const twice = names.find((name, place) => names.indexOf(name) < place)
    if (twice) refuse(`Only one tax named ${twice} can be chosen.`)
  }
}
