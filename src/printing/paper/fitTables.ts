/** Lines don't get thinner with their table: the second round takes off what they leave over. */
const ROUNDS = 2

/** Shrinks tables that are wider than the paper: no figure may be cut off, least of all the total. */
export function fitTables(sheet: HTMLElement): void {
  const tables = [...sheet.querySelectorAll('table')].map(element => ({ element, zoom: 1 }))
  for (const { element } of tables) element.style.zoom = ''
  for (let round = 0; round < ROUNDS; round++) {
    const ratios = tables.map(({ element, zoom }) => (element.parentElement?.clientWidth ?? 0) / (element.offsetWidth * zoom))
    tables.forEach((table, index) => {
      if (ratios[index] < 1) table.element.style.zoom = String((table.zoom *= ratios[index]))
    })
  }
}
