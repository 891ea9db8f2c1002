// The home's section of the page: what its controller needs to show it, scroll it and lead the focus through it.
import { createSheetMount } from '../../ui/kit/sheet'
import type { HomeAct } from './acts/desk'
import { HomeScreen } from './home-screen'
import type { HomeSnapshot } from './home-snapshot'

export interface HomePage {
  show(snapshot: HomeSnapshot): void
  hide(): void
  isOpen(): boolean
  scrolled(): number
  scrollTo(top: number): void
  /** Without a place it scrolls no further than it takes to see the element. */
  reveal(selector: string, place?: ScrollLogicalPosition): void
  /** Gives an element the focus and, with a place, brings it there. False when there is none. */
  lead(selector: string, place?: ScrollLogicalPosition): boolean
  /** To be called when a chapter is asked for; the result takes the player to it once it is there. */
  followReader(story: string): () => void
}

const mountHome = createSheetMount(HomeScreen, {
  preserveState: true,
  allowAction: (snapshot, action) => action !== 'home-save-retry' || !(snapshot.picked && snapshot.growth.busy),
})

export function createHomePage(host: HTMLElement, onAction: HomeAct): HomePage {
  const view = mountHome(host, { onAction })
  const find = (selector: string) => host.querySelector<HTMLElement>(selector)

  function bring(element: HTMLElement | null, block: ScrollLogicalPosition): void {
    const still = matchMedia('(prefers-reduced-motion: reduce)').matches
    element?.scrollIntoView({ block, behavior: still ? 'auto' : 'smooth' })
  }

  function lead(selector: string, place?: ScrollLogicalPosition): boolean {
    const element = find(selector)
    element?.focus({ preventScroll: true })
    if (place) bring(element, place)
    return !!element
  }

  return {
    show(snapshot) {
      host.classList.remove('hidden')
      view.show(snapshot)
    },
    hide() {
      view.hide()
      host.classList.add('hidden')
    },
    isOpen: () => view.isOpen() && !host.classList.contains('hidden'),
    scrolled: () => host.scrollTop,
    scrollTo: top => host.scrollTo(0, top),
    reveal: (selector, place = 'nearest') => bring(find(selector), place),
    lead,

    followReader(story) {
      const isOnButton = () => !!document.activeElement?.matches(`[data-act^="home-${story}-read:"]`)
      const wasOnButton = isOnButton()
      return () => {
        const newest = `[data-story="${story}"] details:last-of-type`
        if (wasOnButton && (isOnButton() || document.activeElement === document.body)) lead(`${newest} summary`)
        bring(find(newest), 'nearest')
      }
    },
  }
}
