import type { LoadStatus as Status } from '../../shell/start/load'
import { createMount, type Mount, type MountOptions } from '../kit/mount'
import { keepOpenPanels, keepScroll } from '../kit/sheet'
import { GarageAppSheet } from './app-sheet'
import { GarageScreen } from './home-screen'
import { LoadStatus } from './load-status'
import { homeOf } from './models/brands'
import type { GarageModel } from './models/garage-model'

export type HomeSnapshot = GarageModel | (Status & { kind: 'load-status' })
export type HomeView = Mount<HomeSnapshot>

/** Finds the focused button again after a redraw; the choice of roads has another action then. */
function focusedIn(host: HTMLElement): string | undefined {
  const focused = document.activeElement
  if (!(focused instanceof HTMLElement) || !host.contains(focused) || !focused.dataset.act) return undefined
  return focused.matches('.home-roads') ? '.home-roads' : `[data-act="${focused.dataset.act}"]`
}

/** Whoever came with the keyboard goes on where he was. A button that waits for a save gets the focus back after it. */
function focusKeeper(host: HTMLElement): (redraw: () => void) => void {
  let selector: string | undefined
  const onPage = () => document.activeElement === document.body
  return redraw => {
    if (!onPage()) selector = focusedIn(host)
    redraw()
    if (selector && onPage()) host.querySelector<HTMLElement>(selector)?.focus({ preventScroll: true })
  }
}

let drawings = 0

/**
 * The home screen, or the page that stands there as long as there is no save. What can be pressed is made anew for every
 * snapshot, so that no press lands on a button that means something else by now; the home under an App's page stays.
 */
export const mountGarage = createMount<HomeSnapshot, MountOptions<HomeSnapshot>>({
  merge: true,
  keep: true,
  preserve(host) {
    const keepFocus = focusKeeper(host)
    return redraw => {
      // Another App's sheet starts at its top.
      const open = host.querySelector<HTMLElement>('.hs')?.dataset.app
      keepScroll(host, [`.hs[data-app="${open}"] .hs-body`], () => keepFocus(() => keepOpenPanels(host, redraw)))
    }
  },
  draw: (snapshot, { act }) =>
    snapshot.kind === 'garage' ? (
      <>
        <GarageScreen key={snapshot.sheet ? homeOf(snapshot) : ++drawings} snapshot={snapshot} onAction={act} />
        {snapshot.sheet && <GarageAppSheet key={++drawings} snapshot={snapshot.sheet} onAction={act} />}
      </>
    ) : (
      <LoadStatus key={++drawings} snapshot={snapshot} onAction={act} />
    ),
})
