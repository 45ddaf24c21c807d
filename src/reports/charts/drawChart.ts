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
  type ChartOptions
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
const LABEL_SHARE = 0.4
const LETTER_WIDTH_PX = 6.5

export function drawChart(
  canvas: HTMLCanvasElement,
  type: ChartKind,
  labels: string[],
  data: number[]
): { destroy(): void } {
  const colour = type === 'pie' ? labels.map((_, place) => colourAt(place)) : colourAt(0)
  const letters = Math.floor((canvas.parentElement!.clientWidth * LABEL_SHARE) / LETTER_WIDTH_PX)
  const shortened = (label: string) => (label.length > letters ? `${label.slice(0, letters - 1)}…` : label)
  const own: Record<ChartKind, ChartOptions> = {
    pie: {},
    // Lying bars leave room for names, and a long list scrolls like any other.
    bar: {
      indexAxis: 'y',
      scales: {
        x: { position: 'top' },
        y: { grid: { display: false }, ticks: { callback: place => shortened(labels[Number(place)]) } }
      }
    },
    line: { interaction: { mode: 'index', intersect: false }, scales: { y: { beginAtZero: true } } }
  }
  return new Chart(canvas, {
    type,
    data: {
      // Copies: the library puts its own marks on the lists that it gets.
      labels: [...labels],
      datasets: [
        { data: [...data], backgroundColor: colour, borderColor: type === 'pie' ? '#fff' : colour, maxBarThickness: 28 }
      ]
    },
    options: { animation: false, maintainAspectRatio: false, ...own[type] }
  })
}
