/** What the shell learns from the page, and asks of it. */
export interface Page {
  hidden(): boolean
  /** taller than wide */
  upright(): boolean
  nextFrame(work: () => void): void
  reload(): void
  address(): string
  /** the address has a parameter of this name */
  switchedOn(name: string): boolean
  /** Asks the browser never to clear by itself what the game has stored. It may refuse. */
  keepStorage(): void
}

export const browserPage: Page = {
  hidden: () => document.hidden,
  upright: () => window.innerHeight > window.innerWidth,
  nextFrame: work => void requestAnimationFrame(work),
  reload: () => location.reload(),
  address: () => location.href,
  switchedOn: name => new URLSearchParams(location.search).has(name),
  keepStorage() {
    // Firefox would interrupt the player with a question. Safari below 15.2, and pages without https, have nothing to ask.
    if (!/Firefox/.test(navigator.userAgent)) navigator.storage?.persist?.().catch(console.warn)
  },
}
