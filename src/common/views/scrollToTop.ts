/** Another page or category is read from its first item. Some screens scroll as a whole, others only their list. */
export function scrollToTop(within: Element | null): void {
  for (let frame = within; frame; frame = frame.parentElement) frame.scrollTop = 0
}
