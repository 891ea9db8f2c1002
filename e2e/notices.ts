// Notices go after some seconds, and a test on a busy machine may look too late: so the page remembers them.
import type { GamePage } from './page'

declare const notices: string[]

/** Runs in a page before the game. */
export function rememberNotices(): void {
  const notices: string[] = []
  new MutationObserver(changes => {
    for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes]))
      if (node instanceof Element && node.matches('#toast > .tst') && node.checkVisibility())
        notices.push(node.textContent)
  }).observe(document, { childList: true, subtree: true })
  Object.assign(window, { notices })
}

/** Waits for a notice; each is heard once, and those before it never. */
export const hear = (game: GamePage, text: string) =>
  game.until((_, text) => {
    const at = notices.findIndex(notice => notice.includes(text))
    return at >= 0 && notices.splice(0, at + 1)
  }, text)
