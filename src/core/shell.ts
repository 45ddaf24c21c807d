/** The frame around every screen, as templates see it. src/shell/ makes it. */
export interface Shell {
  isMenuOpen: boolean
  /** Whether dragging the screen sideways opens the menu. */
  isMenuDraggable: boolean
  /** What the header's back button does: GOBACK decides. */
  softBack(): void
  /** Opens the screen behind a tile or menu entry. */
  changeState(key: string): void
  gotoSupport(): void
  /** The login form over the screen on show. */
  login(): void
  closeLogin(): void
  logOut(): Promise<void>
}
