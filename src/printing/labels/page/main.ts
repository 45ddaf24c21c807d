/** The label page. The desktop shell hands it its job and prints it; opened from disk it fetches the job and asks the user. */
import './labels.sass'
import { drawPage } from '../../pages/printPage'
import type { LabelJob } from '../labelJobs'
import { labelSheets } from './labelSheets'

drawPage(async ({ params }) => {
  if (params) return document.body.append(...labelSheets(params as LabelJob))
  try {
    const job = await storedJob()
    document.body.append(...labelSheets(job))
    if (job.print) setTimeout(() => print())
  } catch (error) {
    document.body.textContent = 'The labels could not be read from the store server. Please print them again.'
    throw error
  }
})

async function storedJob(): Promise<LabelJob> {
  // eslint-disable-next-line no-restricted-globals -- this page runs without the client's services
  const answer = await fetch(document.documentElement.dataset.request!, { cache: 'no-store' })
  if (!answer.ok) throw new Error(`Status ${answer.status}`)
  return (await answer.json()) as LabelJob
}
