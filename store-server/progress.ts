import type { Push } from './pushes'

/** Passes the documents on, and tells whoever waits at a backup window how far the work is. */
export async function* withProgress<Document>(
  push: Push,
  work: string,
  amount: number,
  documents: AsyncIterable<Document>
): AsyncGenerator<Document> {
  let done = 0
  let told = 0
  for await (const document of documents) {
    yield document
    const percent = Math.floor((++done * 100) / amount)
    if (percent > told) push('backupProgress', `${work}: ${(told = percent)} %`)
  }
}
