import DOMPurify from 'dompurify'

/** Markup with a line break for each separator: the settings' one-line texts have no other way to break. */
export function formatNewLines(text: string | undefined, separator = '**'): string {
  return text ? text.replaceAll(separator, '<br>') : ''
}

const ACTING_TAGS = ['a', 'area', 'style', 'form', 'input', 'button', 'textarea', 'select', 'dialog']

/** No other machine's: its address has a scheme, or begins with two slashes. Pictures may be part of the text ("data:"). */
const OWN_ADDRESS = /^(?![/\\]{2})[^:]*$/

/** A style can fetch a picture, too, and spell that with escapes. */
const FETCHING_STYLE = /url|image|\\/i

/** Formatting stays; what acts, leads away, fetches from outside or asks for entries goes: any cashier writes comments. */
export function noteMarkup(text: string): string {
  const note = DOMPurify.sanitize(formatNewLines(text), {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ACTING_TAGS,
    FORBID_ATTR: ['srcset'],
    ALLOWED_URI_REGEXP: OWN_ADDRESS,
    RETURN_DOM: true
  })!
  for (const element of note.querySelectorAll('[style]')) {
    if (FETCHING_STYLE.test(element.getAttribute('style')!)) element.removeAttribute('style')
  }
  return note.innerHTML
}
