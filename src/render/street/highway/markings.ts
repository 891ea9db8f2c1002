// Asphalt and paint of highways. They have no street lamps, so their lines shine a little by night.
import type { Segment } from '../../../world/segments'
import type { Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { type Ends, type Span, sheet } from '../faces'
import { LINE_H } from '../ground'
import { LINE_E } from '../palettes'

/** The asphalt changes its shade every 10 m. */
export const highwayAsphalt = ({ i }: Pick<Segment, 'i'>): Rgb => ((i >> 1) & 1 ? colors.hwRoad : colors.hwRoad2)

/** A line along the road with its middle at lateral `u`. */
export function paintLine(chunk: Chunk, span: Span, u: Ends, width: number, color: Rgb = colors.line): void {
  const [a, b] = typeof u === 'number' ? [u, u] : u
  const half = width / 2
  sheet(chunk, span, [[a - half, b - half], LINE_H], [[a + half, b + half], LINE_H], color, LINE_E)
}
