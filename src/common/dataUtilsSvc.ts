import type { Services } from '../core/services'
import { partsOfDocumentId } from './documentId'

export interface DataUtilsSvc {
  /** The type word before the first "_", else the whole id. */
  getDocType(docId: string): string
  /** @unused */
  isDesignDoc(docId: string): boolean
}

export function dataUtilsSvc(_services: Services): DataUtilsSvc {
  return {
    getDocType: docId => partsOfDocumentId(docId).type ?? docId,
    isDesignDoc: docId => docId.startsWith('_')
  }
}
