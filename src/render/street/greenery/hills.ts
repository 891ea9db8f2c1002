// Low hills on the horizon.
import { clamp } from '../../../core/math'
import { rng } from '../../../core/random'
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { type Frame, fp, mulc, quarterTurn } from '../../geometry'
import { colors } from '../../look/colors'
import { ico } from '../../shapes'
import type { Chunk } from '../chunk'
import { plantTile, woodQuad } from './plants'

type Hill = RoadsideKinds['hill']

export function drawHill(chunk: Chunk, hill: Hill): void {
  const { z, u, w, h, d, k, wood } = hill
  const F = chunk.frameAt(z, u)
  const color = k < 0.5 ? colors.hill1 : colors.hill2
  // Smoothly shaded: with an edge between light and shade it was a pyramid.
  const shades = [color, mulc(color, 0.82), rng(Math.trunc(7 * z)), null, true] as const
  // The topmost edge of the solid is a flat table to whoever sees it from the side: trees hide it, or it runs along the road.
  if (wood) {
    ico(chunk.B, F, 0, -0.35 * h, 0, w, h, d, ...shades)
    ridgeWood(chunk, F, hill)
  } else ico(chunk.B, quarterTurn(F), 0, -0.35 * h, 0, d, h, w, ...shades)
}

/** Treetops above the ridge: the hill hides their trunks. */
function ridgeWood(chunk: Chunk, F: Frame, { h, d, k }: Hill): void {
  const tile = plantTile(k < 0.5 ? 'woods-broadleaf' : 'woods-conifer')
  if (!tile) return
  const height = clamp(0.45 * h, 6, 11)
  const span = 1.7 * d
  const pieces = Math.max(1, Math.round(span / (height * tile.aspect)))
  // The hill has flat faces: this is as low as its ridge gets, and a little lower.
  const ridge = (z: number) => -0.35 * h + 0.8 * h * Math.sqrt(Math.max(0, 1 - (z / d) ** 2)) - 0.6
  for (let i = 0; i < pieces; i++) {
    const a = -span / 2 + (span * i) / pieces
    const b = a + span / pieces
    const y = Math.min(ridge(a), ridge(b))
    const at = (z: number, up: number) => fp(F, 0, y + up, z)
    woodQuad(chunk, tile.cell, [at(a, 0), at(b, 0), at(a, height), at(b, height)])
  }
}
