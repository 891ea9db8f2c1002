// A button that may not act now stays pressable, greyed, and says why (`data-why`); pressing it does nothing else.

/**
 * Watches the whole page.
 * @param tell shows the reason to the player
 * @param quiet selector of places that explain their buttons themselves
 * @returns takes the watch away
 */
export function explainRefusedButtons(tell: (why: string) => void, quiet?: string): () => void {
  const refuse = (event: MouseEvent) => {
    const button = (event.target as Element).closest?.<HTMLElement>('[aria-disabled="true"][data-why]')
    if (!button) return
    event.stopImmediatePropagation()
    event.preventDefault()
    const why = button.dataset.why
    if (why && !(quiet && button.closest(quiet))) tell(why)
  }
  document.addEventListener('click', refuse, true)
  return () => document.removeEventListener('click', refuse, true)
}
