// Gantries over the highway and the signs beside it. They take their words from their records.
import { C } from '../../../world/constants'
import type { RoadsideKinds } from '../../../world/roadside-objects'
import type { Bore, Tunnel } from '../../../world/structures/records'
import { Fr, type Frame, fp, type Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import { BOT, box, ENDS, TOP, ZP } from '../../shapes'
import type { Chunk } from '../chunk'
import type { Span } from '../faces'
import { GH } from '../ground'
import { limitPlate, postSign, type SignOptions } from '../signs/sign-kit'
import { ARCH_PIECES, archPoint } from '../structures/bores'

type Gantry = RoadsideKinds['gantry']
/** Writes a word in white over a rectangle of a board; nothing without a word. */
type Write = (word: string | undefined, x: Span, y: Span) => void

const { steel, white, hwGreen, board } = colors
const GREEN_GLOW: Rgb = [0.02, 0.1, 0.05]
const BLUE_GLOW: Rgb = [0.02, 0.05, 0.12]
/** lateral positions of a gantry's columns: beyond the median's shoulder, and beyond the hard shoulder */
const COLUMNS: Span = [-C.HALF - 1.15, C.HALF + 3.7]

const isSection = ({ kind }: Gantry): boolean => kind === 'sec0' || kind === 'sec1'
/**
 * Each kind except 'sec0' gets the word for the end, so callers first make sure that the gantry
 * marks a section.
 */
const sectionEnd = ({ kind }: Gantry): string => (kind === 'sec0' ? '起点' : '终点')

/** A board with a white border. */
function signboard(chunk: Chunk, F: Frame, [x0, x1]: Span, [y0, y1]: Span, more: Partial<SignOptions>): Write {
  // `more` is spread last, so a caller's face, inset or poles replace the green defaults listed
  // before it.
  const face = postSign(chunk, F, { x0, x1, y0, y1, face: hwGreen, border: white, inset: 0.09, stroke: 0.07, ...more })
  return (word, x, y) => face.label(word ?? '', x, y, white, 0.014)
}

/** How a panel hangs on the beams of a gantry. */
const onBeams = (face: Rgb, glow: Rgb, inset: number): Partial<SignOptions> => ({
  z: 0.27,
  face,
  inset,
  poles: [],
  back: [{ grow: 0, r: 0, z0: 0.13, z1: 0.25, col: face, e: glow }],
})

export function drawGantry(chunk: Chunk, gantry: Gantry): void {
  const tunnel = chunk.world.segAt(gantry.z)?.tunnel
  // The bore that spans lateral 0 holds the road being driven. If the tunnel has no such bore, the
  // gantry is drawn as in the open.
  const bore = tunnel?.bores.find(([left, right]) => left <= 0 && right >= 0)
  if (tunnel && bore) {
    tunnelGantry(chunk, gantry, tunnel, bore)
    return
  }
  const F = chunk.frameAt(gantry.z, 0)
  for (const x of COLUMNS) box(chunk.B, F, x - 0.2, x + 0.2, GH, 7.7, -0.2, 0.2, steel)
  // The beams reach 0.12 forward and the back of a panel from `onBeams` starts at 0.13, so the two
  // surfaces do not share a plane.
  box(chunk.B, F, ...COLUMNS, 7.05, 7.25, -0.12, 0.12, steel, null, TOP | BOT | ENDS)
  box(chunk.B, F, ...COLUMNS, 7.75, 7.9, -0.12, 0.12, steel, null, TOP | BOT | ENDS)
  if (isSection(gantry)) sectionPanel(chunk, F, gantry)
  else forkPanel(chunk, F, gantry)
}

function forkPanel(chunk: Chunk, F: Frame, { kind, a, b, sub = '出口' }: Gantry): void {
  const write = signboard(chunk, F, [-0.3, 6.85], [4.9, 7.9], onBeams(hwGreen, GREEN_GLOW, 0.12))
  if (kind === 'exit') {
    // The rectangle is four times as wide as it is high: 6.35 by about 1.59. Its top is thus at
    // 7.79, just under the board's edge at 7.9.
    write(b, [0.1, 6.45], [6.2, 6.2 + 6.35 / 4])
    write(sub, [0, 2.8], [5.15, 5.85])
    write(a, [2.3, 5.1], [5.15, 5.85])
    write('↗', [4.35, 7.15], [5.15, 5.85])
  } else {
    // Sections have gone to `sectionPanel` before this, so what is not an exit is worded as a
    // service area.
    write('服务区', [0, 2.8], [6.75, 7.45])
    write(a, [3.3, 6.1], [6.75, 7.45])
    write(b, [0.8, 5.75], [5.15, 5.15 + 4.95 / 4])
  }
}

function sectionPanel(chunk: Chunk, F: Frame, gantry: Gantry): void {
  // The board's top at 7 stays below the lower beam, which begins at 7.05.
  const write = signboard(chunk, F, [-3.6, 2.4], [5.6, 7], onBeams(board, BLUE_GLOW, 0.1))
  write('区间测速', [-3.4, 0.2], [5.85, 6.75])
  write(sectionEnd(gantry), [-0.6, 2.6], [5.9, 6.7])
  // The plate gets a frame of its own, moved 0.14 forward with the same axes, which puts it in
  // front of the beams.
  limitPlate(chunk, Fr(fp(F, 0, 0, 0.14), F.rx, F.rz), [3.6, 6.3], 1.35, '120')
  // One device hangs over the middle of each of the three lanes. Its body ends at 7.05, where the
  // lower beam begins, and its lens stands 0.02 out from the body's front.
  for (const x of [-C.LANE, 0, C.LANE]) {
    box(chunk.B, F, x - 0.16, x + 0.16, 6.62, 7.05, -0.25, 0.1, colors.dark)
    box(chunk.B, F, x - 0.1, x + 0.1, 6.68, 6.92, 0.1, 0.12, colors.lens, [0.3, 0.3, 0.35], ZP)
  }
}

/**
 * Height of the vault over lateral `u`, read from the straight pieces between neighbouring arch
 * points. On a piece from (0, 5) to (2, 6), `u` = 0.5 gives 5.25. The pieces must run from left to
 * right for the range test to match.
 */
function archHeight(tunnel: Tunnel, bore: Bore, u: number): number {
  for (let j = 0; j < ARCH_PIECES; j++) {
    const [[u0, h0], [u1, h1]] = [archPoint(tunnel, bore, j), archPoint(tunnel, bore, j + 1)]
    if (u >= u0 && u <= u1) return h0 + ((h1 - h0) * (u - u0)) / (u1 - u0)
  }
  // Beside the arch only the wall's height is left.
  return tunnel.wallH
}

/** In a tunnel the sign hangs from the vault; under the low cover of a cutting it is fixed to the right wall. */
function tunnelGantry(chunk: Chunk, gantry: Gantry, tunnel: Tunnel, bore: Bore): void {
  const hangs = tunnel.wallH + tunnel.archH > 6
  const w = hangs ? 5.8 : 2.4
  // Under low cover the sign's right edge stays 0.25 m short of the wall: with the bore ending at
  // 6 and `w` = 2.4, the middle is at 4.55 and the edge at 5.75.
  const u = hangs ? (bore[0] + bore[1]) / 2 : bore[1] - w / 2 - 0.25
  const above = (x: number) => archHeight(tunnel, bore, u + x)
  // The vault is curved, so the lower of the two upper corners decides, less 0.25 m of clearance.
  // Under low cover the top is also held to 3.7 at most.
  const top = Math.min(above(-w / 2) - 0.25, above(w / 2) - 0.25, hangs ? Number.POSITIVE_INFINITY : 3.7)
  const bottom = top - (hangs ? 1.65 : 1.4)
  // Hanging bars each end 0.04 below the vault at their own place. The single wall bar runs
  // sideways from 0.1 inside the sign's edge to 0.03 short of the wall, with `w` = 2.4 from 1.1 to
  // 1.42.
  const bars: SignOptions['bars'] = hangs
    ? [-0.3 * w, 0.3 * w].map(x => [x - 0.045, x + 0.045, top, above(x) - 0.04, -0.1, -0.02] as const)
    : [[w / 2 - 0.1, bore[1] - 0.03 - u, bottom + 0.55, bottom + 0.65, -0.12, -0.04]]
  const style = { face: isSection(gantry) ? board : hwGreen, inset: 0.06, stroke: 0.035, poles: [], bars }
  const write = signboard(chunk, chunk.frameAt(gantry.z, u), [-w / 2, w / 2], [bottom, top], style)

  const { kind, a, b, sub = '出口' } = gantry
  const isExit = kind === 'exit'
  const [title, below, figure] = isExit
    ? [b, sub, a]
    : kind === 'sa'
      ? ['服务区', b, a]
      : ['区间测速', sectionEnd(gantry), '120']
  // Height of the title, whose rectangle is 4 * t wide. The wide sign takes the limit of 0.68; the
  // narrow one gets 0.21 * 2.4 = 0.504, so its title of 2.02 fits within 2.4.
  const t = Math.min(0.68, 0.21 * w)
  const line: Span = [bottom + 0.16, bottom + 0.58]
  write(title, [-2 * t, 2 * t], [top - 0.12 - t, top - 0.12])
  write(below, [-0.44 * w, 0.02 * w], line)
  // On an exit the figure's rectangle ends earlier, at 0.32 * w, which leaves the right end of the
  // line to the arrow.
  write(figure, [0.02 * w, (isExit ? 0.32 : 0.43) * w], line)
  if (isExit) write('↗', [0.3 * w, 0.46 * w], [bottom + 0.26, bottom + 0.26 + 0.04 * w])
}

/** They stand in the low grass. */
const onPoles = (x: number): Partial<SignOptions> => ({ poles: [-x, x], pole: { r: 0.08, y: GH } })

export function drawDirectionSign(chunk: Chunk, { z, u, a, b, one, dist, sa, hub }: RoadsideKinds['hsign']): void {
  const write = signboard(chunk, chunk.frameAt(z, u), [-2.1, 2.1], [2.7, 4.9], onPoles(1.4))
  if (one) {
    write(one, [-1.95, 1.95], [3.3, 4.3])
    return
  }
  write(a, [-1.8, 1.8], [3.85, 4.75])
  // With a distance, a service area or a hub, `b` has the lower row to itself; otherwise it moves
  // left to share the row with the arrow.
  if (dist || sa || hub) write(b, [-1.5, 1.5], [2.9, 3.65])
  else {
    write(b, [-1.9, 0.9], [2.95, 3.65])
    write('↗', [-0.3, 2.5], [2.95, 3.65])
  }
}

export function drawDistanceBoard(chunk: Chunk, { z, u, rows }: RoadsideKinds['dboard']): void {
  // The board grows upward by 0.85 per row from a fixed lower edge. Two rows give a top of 4.8,
  // with text from 3.93 to 4.55 and from 3.08 to 3.7; the last row ends at 3.08 for other counts
  // too.
  const top = 3.1 + 0.85 * rows.length
  const write = signboard(chunk, chunk.frameAt(z, u), [-2.3, 2.3], [2.7, top], onPoles(1.5))
  rows.forEach(({ name, km }, row) => {
    const y = top - 0.25 - 0.85 * row
    write(name, [-2.2, 0.2], [y - 0.62, y])
    write(km, [0, 2.3], [y - 0.62, y])
  })
}

export function drawServiceSign(chunk: Chunk, { z, u, name }: RoadsideKinds['sasign']): void {
  const style = { face: board, pole: { r: 0.16, y: GH, top: 7.6 } }
  const write = signboard(chunk, chunk.frameAt(z, u), [-1.7, 1.7], [4.2, 8.4], style)
  write(name, [-1.45, 1.45], [7.45, 8.18])
  // Rows step down by 0.9 from 6.45, so the third starts at 4.65, still 0.45 above the board's
  // lower edge.
  for (const [row, word] of ['便利店', '餐饮', '卫生间'].entries())
    write(word, [-1.1, 1.1], [6.45 - 0.9 * row, 7 - 0.9 * row])
}
