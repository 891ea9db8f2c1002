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
}

export const browserPage: Page = {
  hidden: () => document.hidden,
  upright: () => window.innerHeight > window.innerWidth,
  nextFrame: work => void requestAnimationFrame(work),
  reload: () => location.reload(),
  address: () => location.href,
  switchedOn: name => new URLSearchParams(location.search).has(name),
}
