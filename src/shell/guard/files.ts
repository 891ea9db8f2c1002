// The files that the page begins with. One that is missing is fetched again by opening the page anew: half a game never
// starts.

/** Reloads for a missing file, in one visit. */
const RELOADS = 5
const MARK = 'data-vq-done'
const key = (): string => `quarvex/boot-resource-retry:${location.pathname}`

/** The scripts that the game is made of; they run in this order. What others add to the page is none of its start. */
export const gameScripts = (): HTMLScriptElement[] =>
  [].slice.call(document.querySelectorAll('script[type=module][src]'))

/** The styles lie in the page's body, those of later screens in its head. */
const isStyles = (file: EventTarget | null): file is HTMLLinkElement =>
  file instanceof HTMLLinkElement && file.rel === 'stylesheet' && file.parentNode === document.body

/** The address of a file without which the game can't begin, else nothing. */
export function needed(file: EventTarget | null): string {
  if (isStyles(file)) return file.href
  const script = gameScripts().filter(script => script === file)[0]
  return script && script.getAttribute('data-vq-optional') !== 'true' ? script.src : ''
}

export const markDone = (script: Element): void => script.setAttribute(MARK, '')
export const isDone = (script: Element): boolean => script.hasAttribute(MARK)

export const bytesToCome = (): number =>
  gameScripts().reduce((sum, script) => sum + (isDone(script) ? 0 : Number(script.getAttribute('data-bytes'))), 0)

/** "main.js" of an address. */
export const fileName = (address: string): string => address.replace(/[?#].*/, '').replace(/.*\//, '')

/**
 * Books one more reload and returns its number, or 0 when there are to be no more. A store that can't keep the count
 * means none, or the page would reload for ever.
 */
export function bookReload(): number {
  try {
    const used = sessionStorage.getItem(key()) ?? '0'
    const attempt = (/^\d+$/.test(used) ? Number(used) : RELOADS) + 1
    if (attempt > RELOADS) return 0
    sessionStorage.setItem(key(), String(attempt))
    return sessionStorage.getItem(key()) === String(attempt) ? attempt : 0
  } catch {
    return 0
  }
}

export const reloadText = (attempt: number): string => `资源加载失败，正在重试 ${attempt}/${RELOADS}`

export function forgetReloads(): void {
  try {
    sessionStorage.removeItem(key())
  } catch {
    // Without a store there is nothing to forget.
  }
}
