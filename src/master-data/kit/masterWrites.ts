/** The requests that change master data. After a lost answer each looks in the lists whether its change has come. */
import type { Services } from '../../core/services'
import { arrivalOf, writeOnce } from '../../common/writeOnce'
import type { AppSettingServerApis, MasterDataReply } from '../AppSettingServerApis'
import type { MasterDocument } from '../masterDocuments'

/**
 * A function rather than an array, so that each look after a lost answer reads the list as it is
 * by then.
 */
type List = () => readonly MasterDocument[]
type Send<Sent> = (record: Sent) => Promise<MasterDataReply>

/**
 * The service's functions are read once, when this runs. One that is replaced on the service later
 * is not picked up by the object returned here.
 */
export function masterWrites(services: Services): AppSettingServerApis {
  const { AppSettingDataSvc: data } = services

  // `findId` gives the id of the entry that proves the change, or undefined while nothing proves
  // it. `check` wraps that id in the same shape as the server's reply, so callers can handle a
  // found change like an answered one.
  function write(what: string, send: () => Promise<MasterDataReply>, findId: () => number | undefined) {
    const check = async (): Promise<MasterDataReply> => ({ statusText: 'OK', data: { id: await arrivalOf(findId) } })
    return writeOnce(services, { what, send, check })
  }

  const create =
    <Sent extends { name: string }>(list: List, send: Send<Sent>): Send<Sent> =>
    record => {
      // The ids must be noted before sending, or the new entry would count as known too. With unit
      // 3 named "Crate" already listed, creating another "Crate" is proved only by an entry with a
      // different id, say 4. The name is taken now as well, so later changes to the record do not
      // alter the search.
      const [known, name] = [new Set(list().map(({ id }) => id)), record.name]
      const findId = () => list().find(entry => entry.name === name && !known.has(entry.id))?.id
      return write('The entry', () => send(record), findId)
    }

  const update =
    <Sent extends MasterDocument>(list: List, send: Send<Sent>): Send<Sent> =>
    record => {
      // The copy fixes what was sent, in case the record is changed while the answer is awaited.
      const sent = services.utilsSvc.clone(record)
      return write(
        'The change',
        () => send(record),
        () => list().find(entry => holds(entry, sent))?.id
      )
    }

  // Works the other way round from the other two: the proof is that the id is gone. While the
  // entry is still listed the result is undefined. An id that was not listed beforehand counts as
  // deleted.
  const remove =
    <Sent extends { id: number }>(list: List, send: Send<Sent>): Send<Sent> =>
    record =>
      write(
        'The deletion',
        () => send(record),
        () => (list().some(({ id }) => id === record.id) ? undefined : record.id)
      )

  // Each write is paired with the list in which its effect appears. With another list, a create or
  // update would look for its proof in the wrong place.
  return {
    createCategory: create(data.getAllCategory, data.createCategory),
    updateCategory: update(data.getAllCategory, data.updateCategory),
    deleteCategory: remove(data.getAllCategory, data.deleteCategory),
    createSubCategory: create(data.getAllSubCategory, data.createSubCategory),
    updateSubCategory: update(data.getAllSubCategory, data.updateSubCategory),
    deleteSubCategory: remove(data.getAllSubCategory, data.deleteSubCategory),
    createTax: create(data.getAllTaxes, data.createTax),
    updateTax: update(data.getAllTaxes, data.updateTax),
    deleteTax: remove(data.getAllTaxes, data.deleteTax),
    createUnit: create(data.getAllUnits, data.createUnit),
    updateUnit: update(data.getAllUnits, data.updateUnit),
    deleteUnit: remove(data.getAllUnits, data.deleteUnit),
    createDiscount: create(data.getAllDiscounts, data.createDiscount),
    updateDiscount: update(data.getAllDiscounts, data.updateDiscount),
    deleteDiscount: remove(data.getAllDiscounts, data.deleteDiscount),
    createVaraint: create(data.getAllVariant, data.createVaraint),
    updateVariant: update(data.getAllVariant, data.updateVariant),
    deleteVariant: remove(data.getAllVariant, data.deleteVariant),
    createCharges: create(data.getAllCharges, data.createCharges),
    updateCharges: update(data.getAllCharges, data.updateCharges),
    deleteCharges: remove(data.getAllCharges, data.deleteCharges),
    createSlabs: create(data.getAllSlabs, data.createSlabs),
    updateSlabs: update(data.getAllSlabs, data.updateSlabs),
    deleteSlabs: remove(data.getAllSlabs, data.deleteSlabs),
    createProfiles: create(data.getAllProfiles, data.createProfiles),
    updateProfiles: update(data.getAllProfiles, data.updateProfiles),
    deleteProfiles: remove(data.getAllProfiles, data.deleteProfiles),
    createPriceProfile: create(data.getAllPriceProfiles, data.createPriceProfile),
    updatePriceProfile: update(data.getAllPriceProfiles, data.updatePriceProfile),
    deletePriceProfile: remove(data.getAllPriceProfiles, data.deletePriceProfile)
  }
}

/** What the store server and the list write for themselves. */
const BOOKKEEPING = ['_rev', '$index']

/**
 * Compares only the fields that were sent, so the entry may have more. Since `id` is among them,
 * another entry with equal content does not match. A sent `{ id: 3, name: 'Crate', _rev: 'a' }` is
 * held by an entry with the same id and name but another `_rev`. Null, a missing field and an
 * empty text count as equal, while the order of a list matters: `[1, 2]` is not `[2, 1]`.
 */
function holds(entry: MasterDocument, sent: MasterDocument): boolean {
  return Object.entries(sent).every(
    ([field, value]: [string, unknown]) =>
      value === undefined || BOOKKEEPING.includes(field) || contentOf(value) === contentOf(Reflect.get(entry, field))
  )
}

/** Without the keys of a map: a new value of an attribute gets its own from the store server. */
const contentOf = (value: unknown) =>
  JSON.stringify(value && typeof value === 'object' ? Object.values(value) : (value ?? ''))
