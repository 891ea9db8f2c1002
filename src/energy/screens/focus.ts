import { useLayoutEffect } from 'preact/hooks'

/** The first button that may be pressed. */
export const firstButton = (panel: HTMLElement | null): HTMLElement | null =>
  panel?.querySelector<HTMLElement>('button:not(:disabled):not([aria-disabled="true"])') ?? null

/** When the component goes, the focus is back where it was. */
export function useReturnedFocus(): void {
  useLayoutEffect(() => {
    const before = document.activeElement
    return () => {
      if (before instanceof HTMLElement && before !== document.body && before.isConnected) {
        before.focus({ preventScroll: true })
      }
    }
  }, [])
}
