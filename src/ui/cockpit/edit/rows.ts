// The edit modes, one row each. A mode has the id of its panel, and its handles are found by their prefix.
import { grown } from '../geometry/boxes'
import { mirrorFrame, mirrorMoves, speedometerFrame, speedometerMoves } from '../geometry/display-moves'
import type { EditFrame, Movable } from '../geometry/movable'
import { pedalFrame, pedalMoves } from '../geometry/pedal-moves'
import type { Control } from '../geometry/slots'
import { placedParts } from '../geometry/wheel'
import { wheelFrame, wheelMoves } from '../geometry/wheel-moves'
import type { Box, CockpitLayout } from '../layout-record'

interface EditRow {
  control: Control
  /** its name in the hint of a handle */
  label: string
  /**
   * The click handler of the panel compares the pressed button's data-act with this: a match
   * resets the control, while another action there ends the edit.
   */
  resetAction: string
  /**
   * A control may have several boxes, as the mirrors do. A drag looks up its piece by prefix, so a
   * prefix has to be unique within its row.
   */
  pieces: readonly { prefix: string; moves: Movable; frame(layout: CockpitLayout): EditFrame }[]
  size(layout: CockpitLayout): string
  /** what else the panel had better not cover */
  spared?(layout: CockpitLayout): Box[]
}

const percent = (scale: number): string => `${Math.round(scale * 100)}%`

const rows = {
  wedit: {
    control: 'wheel',
    label: '方向盘',
    resetAction: 'wreset',
    pieces: [{ prefix: 'wh', moves: wheelMoves, frame: wheelFrame }],
    // The scale is shown relative to k: s 1.2 with k 1.5 reads 80%.
    size: ({ wu }) => `大小 ${percent(wu.s / wu.k)}`,
  },
  pedit: {
    control: 'pedals',
    label: '踏板和档位',
    resetAction: 'preset',
    pieces: [{ prefix: 'ped', moves: pedalMoves, frame: pedalFrame }],
    size: ({ pedals }) => `大小 ${percent(pedals.s)}`,
    // Each placed part of the wheel is grown by 6 before the panel looks for its place.
    spared: ({ wu }) => placedParts(wu).map(part => grown(part, 6)),
  },
  spedit: {
    control: 'speed',
    label: '仪表盘',
    resetAction: 'spreset',
    pieces: [{ prefix: 'sp', moves: speedometerMoves, frame: speedometerFrame }],
    size: ({ speedometer }) => `大小 ${percent(speedometer.u)}`,
  },
  medit: {
    control: 'mirrors',
    label: '后视镜',
    resetAction: 'mreset',
    pieces: (['l', 'r'] as const).map(side => ({
      prefix: `sm${side}`,
      moves: mirrorMoves(side),
      // Callers pass only the layout, so the side is bound here.
      frame: (layout: CockpitLayout) => mirrorFrame(layout, side),
    })),
    size: ({ sm }) => `左 ${percent(sm.l.s)} · 右 ${percent(sm.r.s)}`,
  },
} satisfies Record<string, EditRow>

/**
 * Because the rows are checked with "satisfies", their literal keys survive, and a new row extends
 * this type by itself.
 */
export type EditMode = keyof typeof rows
/**
 * Widened to EditRow so that the optional spared can be read on whichever row is chosen.
 */
export const EDIT_ROWS: Record<EditMode, EditRow> = rows
