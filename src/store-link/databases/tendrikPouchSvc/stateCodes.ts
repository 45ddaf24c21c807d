/** The Indian states by their tax code, from the document "stateCodes" of the shop's coredb. */
import { shallowReactive } from 'vue'
import type { Services } from '../../../core/services'
import type { ReplicaSet } from './replicaSet'
import type { IndianState, TendrikPouchSvc } from './tendrikPouchSvc'

const DOCUMENT = 'stateCodes'

export function stateCodes(
  { appEvents, loggerSvc }: Services,
  replicas: ReplicaSet
): Pick<TendrikPouchSvc, 'getStateList' | 'getStateListObj'> {
  const list = shallowReactive<IndianState[]>([])
  const byCode = shallowReactive<Record<string, IndianState>>({})

  function fill({ _id, _rev, timeStamp: _timeStamp, ...states }: Record<string, unknown>): void {
    Object.assign(byCode, states)
    list.splice(0, list.length, ...(Object.values(states) as IndianState[]))
  }

  // A feed of its own: the pickers need it before a login too, and a first copy may bring it late.
  function follow(): void {
    void replicas
      .get('coredb')
      ?.changes({ live: true, include_docs: true, doc_ids: [DOCUMENT] })
      .on('change', ({ doc }) => fill(doc as Record<string, unknown>))
      .on('error', loggerSvc.error)
  }
  appEvents.on('pouchSvcInitDone', follow)
  appEvents.on('offSitePouchSvcInitDone', follow)

  return { getStateList: () => list, getStateListObj: () => byCode }
}
