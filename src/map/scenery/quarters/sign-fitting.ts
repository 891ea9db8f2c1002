// What becomes of a building's signs when it is cut short, or seen from the other direction. The records that come in are
// shared, and stay as they are.
import { clamp } from '../../../core/math'
import type { Building, Signage } from '../../../world/street/building-record'

type Span = Pick<Building, 'z0' | 'z1'>

/** An advert on a facade: its long side to its short one, its least height, and m to the building's ends. */
export const FACE = { ratio: 1.5, lowest: 5.5, margin: 0.8 }

/** From a share of a building's length to the road position, and back. */
export const along = ({ z0, z1 }: Span, f: number): number => z0 + (z1 - z0) * f
export const shareAt = ({ z0, z1 }: Span, z: number): number => (z - z0) / (z1 - z0)

export const rounded = (value: number, steps: number): number => Math.round(value * steps) / steps
/** to the centimetre below */
export const cutDown = (metres: number): number => Math.floor(metres * 100 + 1e-9) / 100

/** The signs with their advert made small enough for the span and moved inside it, or without it. */
export function fitFace(span: Span, { face, face2, ...others }: Signage): Signage {
  if (!face) return others
  const scale = (span.z1 - span.z0 - 2 * FACE.margin) / face.w
  if (scale < 1 && face.h * scale < FACE.lowest) return others
  const { w, h } = scale < 1 ? { w: cutDown(face.w * scale), h: cutDown(face.h * scale) } : face
  const reach = w / 2 + FACE.margin
  const f = rounded(shareAt(span, clamp(along(span, face.f), span.z0 + reach, span.z1 - reach)), 1000)
  // Moved, it would cover the second.
  const isInPlace = Math.abs(f - face.f) <= 0.002 && w === face.w
  return { ...others, face: { ...face, f, w, h }, ...(face2 && isInPlace && { face2 }) }
}

/** A piece of a building, with the signs that hang on that piece. */
export function cutBox(box: Building, patch: Partial<Building>): Building {
  const piece = { ...box, ...patch }
  if (!box.sgn) return piece
  const { awning, stack, flags, noren, bill, wall, face } = box.sgn
  const stays = (f: number, margin: number): boolean =>
    along(box, f) >= piece.z0 + margin && along(box, f) <= piece.z1 - margin
  const moved = (f: number): number => rounded(shareAt(piece, along(box, f)), 1000)
  const signs: Signage = {}
  if (awning !== undefined) signs.awning = awning
  if (stack && stays(stack.f, 0.4)) signs.stack = { ...stack, f: moved(stack.f) }
  const flying = flags?.f.filter(f => stays(f, 0.3)).map(moved)
  if (flags && flying?.length) signs.flags = { ...flags, f: flying }
  if (noren && stays(noren.f, 1.2)) signs.noren = { ...noren, f: moved(noren.f) }
  if (bill && stays(0.5, 0)) signs.bill = bill
  if (wall && (wall.e > 0 ? piece.z1 === box.z1 : piece.z0 === box.z0)) signs.wall = wall
  if (face && stays(face.f, 0)) signs.face = { ...face, f: moved(face.f) }
  return { ...piece, sgn: fitFace(piece, signs) }
}

/** For a building whose ends have changed places: every sign stays where it is. */
export function flipSigns(signs: Signage): Signage {
  const { stack, flags, noren, wall, face, face2 } = signs
  const flip = <T extends { f: number }>(sign: T): T => ({ ...sign, f: 1 - sign.f })
  return {
    ...signs,
    ...(stack && { stack: flip(stack) }),
    ...(flags && { flags: { ...flags, f: flags.f.map(f => 1 - f) } }),
    ...(noren && { noren: flip(noren) }),
    ...(wall && { wall: { ...wall, e: -wall.e } }),
    ...(face && { face: flip(face) }),
    ...(face2 && { face2: flip(face2) }),
  }
}
