// Low hills on the horizon.
import { clamp } from '../../../core/math'
import { type Random, rng } from '../../../core/random'
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { type Buf, type Frame, fp, mulc, type Rgb, unit } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { plantTile, woodQuad } from './plants'

type Hill = RoadsideKinds['hill']

const SIDES = 6
/** shares of a hill's half length and width, and of its height. The foot lies in the ground, which may fall away. */
const SUMMIT = { off: 0.14, y: 0.56 }
const SHOULDER = { r: 0.44, uneven: 0.14, y: 0.4 }
const FOOT = { r: 0.86, y: -0.12 }

export function drawHill(chunk: Chunk, hill: Hill): void {
  const F = chunk.frameAt(hill.z, hill.u)
  // As dark as woods from afar.
  mound(chunk.B, F, hill, mulc(hill.k < 0.5 ? colors.hill1 : colors.hill2, 0.91), rng(Math.trunc(7 * hill.z)))
  if (hill.wood) ridgeWood(chunk, F, hill)
}

/** A summit, shoulders around it and a foot: round and a little uneven from all sides, and shaded smoothly. */
export function mound(B: Buf, F: Frame, { w, h, d }: Pick<Hill, 'w' | 'h' | 'd'>, color: Rgb, random: Random): void {
  const corner = (angle: number, r: number, y: number) => {
    const [across, along] = [r * Math.cos(angle), r * Math.sin(angle)]
    const [nx, nz] = [across / w, along / d]
    // Walls have no grain: steep faces would be bare below a green summit.
    const ny = Math.max((y + 0.35) / h, 0.7 * Math.hypot(nx, nz))
    return {
      at: fp(F, across * w, y * h, along * d),
      normal: unit([F.rx * nx - F.rz * nz, ny, F.rz * nx + F.rx * nz]),
    }
  }
  const ring = (y: number, r: () => number) =>
    Array.from({ length: SIDES }, (_, i) => corner((2 * Math.PI * (i + 0.5)) / SIDES, r(), y))
  type Corner = ReturnType<typeof corner>
  const face = (a: Corner, b: Corner, c: Corner) =>
    B.tri(a.at, b.at, c.at, null, color, null, [a.normal, b.normal, c.normal])

  const top = corner(2 * Math.PI * random(), SUMMIT.off, SUMMIT.y)
  const shoulders = ring(SHOULDER.y, () => SHOULDER.r + SHOULDER.uneven * random())
  const feet = ring(FOOT.y, () => FOOT.r)
  shoulders.forEach((shoulder, i) => {
    const next = (i + 1) % SIDES
    face(top, shoulders[next], shoulder)
    face(shoulder, shoulders[next], feet[next])
    face(shoulder, feet[next], feet[i])
  })
}

/** Treetops above the ridge: the hill hides their trunks. */
function ridgeWood(chunk: Chunk, F: Frame, { h, d, k }: Hill): void {
  const tile = plantTile(k < 0.5 ? 'woods-broadleaf' : 'woods-conifer')
  if (!tile) return
  const height = clamp(0.45 * h, 6, 11)
  const span = 1.3 * d
  // Three at least, or the trees would run straight through the hill.
  const pieces = Math.max(3, Math.round(span / (height * tile.aspect)))
  // The hill is uneven: this is as low as its ridge gets, and a little lower.
  const ridge = (z: number) => 0.5 * h * (1 - (z / (0.76 * d)) ** 2) - 0.6
  for (let i = 0; i < pieces; i++) {
    const a = -span / 2 + (span * i) / pieces
    const b = a + span / pieces
    // They get lower towards the ends.
    const at = (z: number, up: number) => fp(F, 0, ridge(z) + up * (1 - 1.8 * (z / d) ** 2), z)
    woodQuad(chunk, tile.cell, [at(a, 0), at(b, 0), at(a, height), at(b, height)])
  }
}
