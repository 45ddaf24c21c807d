import {
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  Chart,
  LinearScale,
  LineController,
  LineElement,
  PieController,
  PointElement,
  Tooltip,
  type ChartOptions,
  type Scale
} from 'chart.js'
import type { ChartKind } from '../table/layout'
import { colourAt } from './colours'

Chart.register(
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  LinearScale,
  LineController,
  LineElement,
  PieController,
  PointElement,
  Tooltip
)

/** A label may take this part of the width; the hover text has all of it. */
const LABEL_SHARE = 0.36
const LETTER_WIDTH_PX = 7

export interface DrawnChart {
  /** Draws these of the values, on the scale of all. */
  show(first: number, count: number): void
  destroy(): void
}

/** `figure` writes the numbers of the axis and of the hover text. */
export function drawChart(
  canvas: HTMLCanvasElement,
  type: ChartKind,
  labels: string[],
  values: number[],
  figure: (value: number) => string
): DrawnChart {
  const colour = type === 'pie' ? labels.map((_, place) => colourAt(place)) : colourAt(0)
  const series = {
    data: [] as number[],
    backgroundColor: colour,
    borderColor: type === 'pie' ? '#fff' : colour,
    maxBarThickness: 28
  }
  const chart = new Chart(canvas, {
    type,
    data: { datasets: [series] },
    options: {
      animation: false,
      maintainAspectRatio: false,
      plugins: { tooltip: { callbacks: { label: ({ raw }) => figure(Number(raw)) } } },
      ...OPTIONS[type](values, value => figure(Number(value)))
    }
  })
  return {
    show(first, count) {
      chart.data.labels = labels.slice(first, first + count)
      // A slice can't be negative: more returns than sales would be drawn like sales.
      series.data = values.slice(first, first + count).map(value => (type === 'pie' ? Math.max(value, 0) : value))
      chart.update()
    },
    destroy: () => chart.destroy()
  }
}

/** What is counted has no halves. */
const stepsOf = (values: number[]) => (values.every(Number.isInteger) ? { precision: 0 } : {})

const OPTIONS: Record<ChartKind, (values: number[], tick: (value: number | string) => string) => ChartOptions> = {
  pie: () => ({}),
  // A single day makes no line: its point stands in the middle, big enough to be seen.
  line: (values, tick) => ({
    interaction: { mode: 'index', intersect: false },
    elements: { point: { radius: values.length === 1 ? 8 : 3 } },
    scales: {
      x: { offset: values.length === 1 },
      y: { beginAtZero: true, ticks: { callback: tick, ...stepsOf(values) } }
    }
  }),
  // Lying bars leave room for names, and a long list scrolls like any other.
  bar: (values, tick) => ({
    indexAxis: 'y',
    scales: {
      x: {
        position: 'top',
        suggestedMin: values.reduce((least, value) => Math.min(least, value), 0),
        suggestedMax: values.reduce((most, value) => Math.max(most, value), 0),
        ticks: { callback: tick, maxRotation: 0, autoSkipPadding: 12, ...stepsOf(values) }
      },
      y: {
        grid: { display: false },
        ticks: { autoSkip: false, callback: shortLabel },
        // The bars stay in place while other names come into sight.
        afterFit: axis => void (axis.width = axis.chart.width * LABEL_SHARE)
      }
    }
  })
}

function shortLabel(this: Scale, place: number | string): string {
  const label = this.getLabelForValue(Number(place))
  const letters = Math.floor((this.chart.width * LABEL_SHARE) / LETTER_WIDTH_PX) - 2
  return label.length > letters ? `${label.slice(0, letters - 1)}…` : label
}
