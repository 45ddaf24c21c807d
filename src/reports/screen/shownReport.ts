/** Any result in the one form that the result screen draws. */
import dayjs from 'dayjs'
import { markRaw } from 'vue'
import { currencyText, moneyText } from '../../common/numbers/money'
import type { ShopSettings } from '../../core/appState'
import type { ReportRow, ReportTotals } from '../builders/reportRecords'
import { TOTALS, type Layout } from '../table/layout'

/** The fields by which the results of graphs, summaries, detailed and stock reports are read. */
export interface AnyResult {
  title?: string
  subtitle?: string
  start?: string
  end?: string
  lab?: string[]
  val?: (number | string)[]
  suplabs?: string[]
  supdata?: number[]
  data?: unknown
  summ_data?: ReportRow[]
  summary_data?: ReportTotals | ReportRow[] | number
  overall_summary_data?: ReportTotals
}

export interface ShownReport {
  layout: Layout
  title: string
  /** The line of dates; empty without a start. */
  band: string
  totals: { label: string; text: string }[]
  rows: ReportRow[]
  labels: string[]
  values: number[]
}

/** Not reactive inside: it may hold a year's sales. */
export function shownReport(layout: Layout, result: AnyResult, settings?: ShopSettings): ShownReport {
  const lists = [result.summ_data, result.summary_data, result.data]
  return markRaw({
    layout,
    title: layout.title ?? result.title ?? '',
    band: bandOf(layout, result),
    totals: layout.totals.map(label => ({ label, text: totalText(result, TOTALS[label], settings) })),
    rows: (lists.find(list => Array.isArray(list)) ?? []) as ReportRow[],
    labels: result.lab ?? result.suplabs ?? [],
    values: (result.val ?? result.supdata ?? []).map(Number)
  })
}

function bandOf({ band }: Layout, { subtitle = '', start, end = '' }: AnyResult): string {
  if (band === 'subtitle') return subtitle
  return start ? [start, end].map(date => (band === 'slashed' ? slashed(date) : date)).join(' - ') : ''
}

/** Only what begins with its year, or is a time in ms, can be read without knowing the shop's format. */
function slashed(date: string): string {
  if (/^\d+$/.test(date)) return dayjs(Number(date)).format('DD/MM/YYYY')
  return /^\d{4}-\d\d-\d\d/.test(date) ? dayjs(date).format('DD/MM/YYYY') : date
}

function totalText(result: AnyResult, name: string, settings: ShopSettings = {}): string {
  const totals = result.overall_summary_data ?? result.summary_data ?? {}
  // The worth of the stock comes as one figure.
  if (typeof totals === 'number' || typeof totals === 'string') return currencyText(totals, settings)
  const { taxes = {}, ...texts } = totals as ReportTotals
  if (name in taxes) return `${settings.currencySymbol?.value?.trim() ?? ''} ${moneyText(taxes[name], settings)}`
  return (texts as Record<string, string | undefined>)[name] ?? ''
}
