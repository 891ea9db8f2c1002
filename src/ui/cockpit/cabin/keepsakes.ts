// What hangs under the mirror and stands on the dashboard.
import { activeCareer } from '../../../career/careers'
import type { Game } from '../../../shell/game'
import { growOf, level } from '../../../taxi/driver/tiers'
import { type KeepsakeId, keepsakePlace } from '../geometry/keepsakes'
import { cockpitLayout } from '../layout-record'
import type { DrivingView } from '../overlay/overlay'
import { charmIcon, knownCharm } from './charms'

export interface Keepsakes {
  setCharm(id: string): void
  /** After every layout, and when the family gave something or the driver rose. */
  renderKeeps(): void
}

const ORDER: readonly KeepsakeId[] = ['draw', 'photo', 'shell', 'dog', 'medal']

/** @param medal the owner's medal of a tier, on its stand */
export function createKeepsakes(game: Game, view: DrivingView, medal: (tier: number) => string): Keepsakes {
  /** The medal of the first tier stays at home. */
  function ownMedal(): string {
    const { t } = level(growOf(game.data.career))
    return t >= 1 && activeCareer(game.data) !== 'bus' ? medal(t) : ''
  }

  return {
    setCharm(id) {
      view.charm(knownCharm(id), charmIcon(id))
    },

    renderKeeps() {
      const items = ORDER.map(id => {
        const art = id === 'medal' ? ownMedal() : game.family.keepsake(id)
        const { left, top, width, height, tilt } = keepsakePlace(id, cockpitLayout)
        const [x, y, w, h] = [left, top, width, height].map(length => `${length}px`)
        return { id, art, style: { left: x, top: y, width: w, height: h, transform: `rotate(${tilt}deg)` } }
      })
      view.keeps(items.filter(({ art }) => art))
    },
  }
}
