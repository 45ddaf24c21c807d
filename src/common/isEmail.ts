/**
 * Wants exactly one @ with text on both sides and no whitespace; a dot is not required, so "a@b"
 * passes.
 */
export const isEmail = (text: string) => /^[^\s@]+@[^\s@]+$/.test(text)
