import type { LoadStatus as Status } from '../../shell/game'
import type { PointY } from '../kit/drag-scroll'
import { createMount, type Mount, type MountOptions } from '../kit/mount'
import { keepOpenPanels } from '../kit/sheet'
import { GarageAppSheet } from './app-sheet'
import { GarageScreen } from './home-screen'
import { LoadStatus } from './load-status'
import type { GarageModel } from './models/garage-model'

export type HomeSnapshot = GarageModel | (Status & { kind: 'load-status' })

export interface HomeOptions extends MountOptions<HomeSnapshot> {
  pointY?: PointY
  /** the player wrote the name of a song */
  onSongInput?(index: number, name: string): void
}

export type HomeView = Mount<HomeSnapshot, HomeOptions>

/** The home screen, or the page that stands there as long as there is no save. Every snapshot is drawn anew. */
export const mountGarage = createMount<HomeSnapshot, HomeOptions>({
  merge: true,
  preserve: host => redraw => keepOpenPanels(host, redraw),
  draw: (snapshot, { act }) =>
    snapshot.kind === 'garage' ? (
      <>
        <GarageScreen snapshot={snapshot} onAction={act} />
        {snapshot.sheet && <GarageAppSheet snapshot={snapshot.sheet} onAction={act} />}
      </>
    ) : (
      <LoadStatus snapshot={snapshot} onAction={act} />
    ),
})
