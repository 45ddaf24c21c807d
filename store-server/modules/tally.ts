import { readdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import dayjs from 'dayjs'
import { z } from 'zod'
import { exportFolder } from '../exportFolder'
import * as field from '../fields'
import { refusedCall, restCall, type RestCalls } from '../restCalls'
import { allSales } from '../sales/storedSale/takings'

const NO_IMPORT = 'This server reads no files of the accounts program.'

export const tally: RestCalls = {
  'tally/convertQuorvaneToTally': restCall({
    verb: 'post',
    right: 'reports.view',
    onlyReads: true,
    input: z.object({ params: z.object({ clientId: field.text }) }),
    async answer(context, { params: { clientId } }) {
      const sales = await allSales(context)
      const vouchers = sales.map(({ header, time }) =>
        element('SALE', {
          NUMBER: header.invoicePrefix + header.num,
          DATE: dayjs(time).format('YYYYMMDD'),
          PARTY: header.customer,
          AMOUNT: header.total
        })
      )
      const path = join(await exportFolder(context.shop), `sales_${dayjs().format('YYYYMMDD_HHmmss_SSS')}.xml`)
      await writeFile(path, ['<?xml version="1.0" encoding="UTF-8"?>', '<SALES>', ...vouchers, '</SALES>\n'].join('\n'))
      context.push('tallyExportDone', { clientId, path, message: `${sales.length} sales were exported.` })
      return { message: 'The export has begun.' }
    }
  }),
  'tally/getAllTallyDownloads': restCall({
    verb: 'get',
    right: 'reports.view',
    onlyReads: true,
    answer: async context => readdir(await exportFolder(context.shop))
  }),
  'tally/convertCustomerT2QV': refusedCall('post', NO_IMPORT),
  'tally/convertItemT2QV': refusedCall('post', NO_IMPORT)
}

function element(name: string, parts: Record<string, string>): string {
  const escaped = (text: string) => text.replace(/[<>&]/g, sign => `&#${sign.charCodeAt(0)};`)
  const inner = Object.entries(parts).map(([part, text]) => `<${part}>${escaped(text)}</${part}>`)
  return `<${name}>${inner.join('')}</${name}>`
}
