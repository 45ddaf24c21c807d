/**
 * For `@click.capture`. The first half of a double tap opens a screen or a window; the second must
 * not press what has come under the hand meanwhile: a card, "Submit" or "Delete Bom".
 */
export function strayTapGuard(): (click: MouseEvent) => void {
  let wasTapped = false
  return click => {
    if (click.detail < 2) wasTapped = true
    else if (!wasTapped) click.stopPropagation()
  }
}
