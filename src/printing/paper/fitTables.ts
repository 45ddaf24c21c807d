/** The lines of a table keep their thickness when the table shrinks, so a second round is needed to make it fit. */
const ROUNDS = 2

/** A table that is only a little too wide reads better in slightly smaller print. */
const FOLDED_BELOW = 0.85

/**
 * Makes tables fit that are wider than the paper: no figure may be cut off, least of all the total.
 * What a table's style does for the class "folded" comes first, since small print is hard to read.
 */
export function fitTables(sheet: HTMLElement): void {
  const tables = [...sheet.querySelectorAll('table')].map(element => ({ element, zoom: 1 }))
  const ratios = () =>
    tables.map(({ element, zoom }) => (element.parentElement?.clientWidth ?? 0) / (element.offsetWidth * zoom))

  for (const { element } of tables) {
    element.style.zoom = ''
    element.classList.remove('folded')
  }
  ratios().forEach((ratio, index) => tables[index].element.classList.toggle('folded', ratio < FOLDED_BELOW))
  for (let round = 0; round < ROUNDS; round++) {
    ratios().forEach((ratio, index) => {
      if (ratio < 1) tables[index].element.style.zoom = String((tables[index].zoom *= ratio))
    })
  }
}
