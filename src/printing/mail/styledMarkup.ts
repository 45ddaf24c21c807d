/** An element of the screen as a page of its own, with the styles that it has here. */
export function styledMarkup(element: Element | null | undefined): string {
  if (!element) throw new Error('Nothing to make a PDF of: the document is not on the screen')
  const rules = [...document.styleSheets].flatMap(sheet => [...sheet.cssRules].map(({ cssText }) => cssText))
  return `<!doctype html><meta charset="utf-8"><style>${rules.join('\n')}</style><body>${element.outerHTML}</body>`
}
