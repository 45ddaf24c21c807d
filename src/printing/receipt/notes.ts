import DOMPurify from 'dompurify'

/** Markup with a line break for each separator: the settings' one-line texts have no other way to break. */
export function formatNewLines(text: string | undefined, separator = '**'): string {
  return text ? text.replaceAll(separator, '<br>') : ''
}

/** Formatting stays; what acts or asks for entries goes. */
export function noteMarkup(text: string): string {
  return DOMPurify.sanitize(formatNewLines(text), {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'dialog']
  })
}
