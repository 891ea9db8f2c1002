import type { CockpitLayout, Insets } from '../layout-record'
import { arrange, type Facts } from './arrange'

const FLAT: Insets = { t: 0, r: 0, b: 0, l: 0 }
/** as the read-outs are drawn: narrower than the room beside the mirror */
const SIZES = { spW: 92, spH: 70, spHE: 96, kW: 110, kH: 34 }

/** The driving screen of a taxi on a plain screen, unless told otherwise. */
export function arranged(W: number, H: number, more: Partial<Facts> = {}, sizes = SIZES): CockpitLayout {
  const layout = {} as CockpitLayout
  const facts: Facts = {
    W,
    H,
    rotation: 0,
    scale: 1,
    device: FLAT,
    safeTop: 0,
    wheelLeft: true,
    career: 'taxi',
    busKing: false,
    convertible: false,
    cruiseWidth: null,
    card: 'other',
    places: {},
    ...more,
  }
  arrange(layout, facts, () => sizes)
  return layout
}
