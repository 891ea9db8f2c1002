import { type Pieces, pieceLength } from '../geometry/pieces'
import type { MapNetwork } from '../network/build'
import type { MapContent } from '../tables/content'

export type Check<Report = void> = (map: MapNetwork, content: MapContent) => Report

export function check(holds: unknown, reason: string): asserts holds {
  if (!holds) throw new Error(`真地图数据有误：${reason}`)
}

/** Each piece with the metres at which it begins and ends. */
export function spans(pieces: Pieces) {
  let end = 0
  return pieces.map(piece => {
    const start = end
    end += pieceLength(piece)
    return { piece, start, end }
  })
}

/** One straight covers all of this stretch. */
export const straightOver = (pieces: Pieces, from: number, to: number): boolean =>
  spans(pieces).some(({ piece, start, end }) => piece.t === 'line' && start <= from && end >= to)

/** m and rad that are only rounding */
export const SLACK = 1e-6
