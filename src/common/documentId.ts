/** "category_4" is document "4" of the type "category". Other ids have no such parts. */
export function partsOfDocumentId(docId: string): { type?: string; key?: string } {
  const end = docId.indexOf('_')
  return end > 0 ? { type: docId.slice(0, end), key: docId.slice(end + 1) } : {}
}
