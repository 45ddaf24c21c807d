/** Markup with a line break for each separator: the settings' one-line texts have no other way to break. */
export function formatNewLines(text: string | undefined, separator = '**'): string {
  return text ? text.replaceAll(separator, '<br>') : ''
}
