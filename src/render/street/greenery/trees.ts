// Trees: simple solids on generated roads; on the map, once its pictures are there, crowns of leaves.

import { type Random, rng } from '../../../core/random'
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { Fr, type Frame, fp, mixc, mulc, type Rgb, type Vec3 } from '../../geometry'
import { markRound } from '../../light/marks'
import { colors } from '../../look/colors'
import { box, cyl, ico, TOP } from '../../shapes'
import type { Chunk } from '../chunk'
import { WALK_H } from '../ground'
import { cardX, type PlantTile, plantTile } from './plants'

type Tree = Pick<RoadsideKinds['tree'], 'z' | 'u' | 'k' | 'sp' | 'big' | 'L'>

/** What its size and kind say about a tree. */
interface Shape {
  F: Frame
  conifer: boolean
  /** of the darker greens */
  dark: boolean
  /** m */
  big: number
  crownR: number
  trunkH: number
  random: Random
}

/** m: beyond it one picture is a whole tree */
const FAR = 24
/** layer of trees that stand in the sidewalk */
const SIDEWALK = 3

export function drawTree(chunk: Chunk, { z, u, k, sp, big = 1, L }: Tree): void {
  const conifer = !!sp
  const tree: Shape = {
    F: chunk.frameAt(z, u),
    conifer,
    dark: k > 0.5,
    big,
    crownR: (1.4 + 0.7 * k) * big,
    trunkH: (conifer ? 2.7 : 2.3) * big,
    // Its own stream: whatever is built before it, or again, the tree stays the same.
    random: rng(Math.trunc(13 * z + 7 * u)),
  }
  if (L === SIDEWALK) box(chunk.Dt, tree.F, -0.6, 0.6, 0.154, 0.156, -0.6, 0.6, colors.pit, null, TOP)
  markRound(chunk, 'post', tree.F, 0.1, tree.trunkH)
  markRound(chunk, 'crown', tree.F, tree.crownR * (conifer ? 0.7 : 1.05), tree.trunkH + tree.crownR)
  const leaves = chunk.world.mapWorld ? plantTile('leaf-clump') : undefined
  if (!leaves) solidTree(chunk, tree)
  else if (Math.abs(u) <= FAR || !farTree(chunk, tree)) leafyTree(chunk, tree, leaves)
}

const trunk = (chunk: Chunk, { F, big }: Shape, r0: number, r1: number, h: number, sides: number): void =>
  cyl(chunk.B, F, 0, WALK_H, 0, r0 * big, r1 * big, h, sides, colors.trunk)

/** Seen from afar it is one crown, near by it has three. */
function solidTree(chunk: Chunk, tree: Shape): void {
  const { F, conifer, dark, crownR, trunkH, random } = tree
  const low = dark ? colors.leafB : colors.leaf2
  const mid = dark ? colors.leafA : colors.leaf
  const y = WALK_H + trunkH + crownR * (conifer ? 1.1 : 0.75)
  /** place and size in crown radii; turned by `turn` rad, so that no edges of two crowns run side by side */
  const crown = (B: Chunk['B'], turn: number, at: readonly number[], size: readonly number[], a: Rgb, b: Rgb) => {
    const [x, dy, z] = at.map(v => v * crownR)
    const [rx, ry, rz] = size.map(v => v * crownR)
    ico(B, turned(F, turn, [x, y + dy, z]), 0, 0, 0, rx, ry, rz, a, b, random, null, true)
  }
  trunk(chunk, tree, 0.13, 0.08, trunkH + 0.3 * crownR, 5)
  if (conifer) {
    // A slim crown ends in an edge, which is a point to whoever drives along it.
    const along = Math.PI / 2
    crown(chunk.B, along, [0, 0, 0], [0.62, 1.55, 0.62], low, mid)
    crown(chunk.Dt, 0.5, [0, -0.25, 0], [0.7, 1.05, 0.7], low, mid)
    return
  }
  crown(chunk.B, 0.5, [0, 0.12, 0], [1, 0.82, 1], low, mid)
  crown(chunk.Dt, 1.2, [-0.46, -0.06, 0.4], [0.68, 0.58, 0.68], low, mid)
  crown(chunk.Dt, 2.1, [0.24, 0.5, -0.1], [0.74, 0.62, 0.74], mid, colors.leafHi)
}

/** A frame around a local point, turned by an angle. */
function turned(F: Frame, angle: number, [x, y, z]: Vec3): Frame {
  const [c, s] = [Math.cos(angle), Math.sin(angle)]
  return Fr(fp(F, x, y, z), F.rx * c - F.rz * s, F.rz * c + F.rx * s)
}

function farTree(chunk: Chunk, { F, conifer, dark, crownR, trunkH, random }: Shape): boolean {
  return treeCard(chunk, F, trunkH + crownR * (conifer ? 2.6 : 2.1), { conifer, dark }, random)
}

/** One picture of a whole tree, which stands on the frame's origin. False without the pictures. */
export function treeCard(
  to: Pick<Chunk, 'Fl'>,
  F: Frame,
  h: number,
  { conifer, dark }: Pick<Shape, 'conifer' | 'dark'>,
  random: Random,
): boolean {
  const tile = plantTile(conifer ? 'tree-conifer' : 'tree-broadleaf')
  if (!tile) return false
  const w = h * Math.max(1, tile.aspect)
  const light = (conifer ? 0.92 : 1.04) + 0.16 * random()
  cardX(to, F, {
    cell: tile.cell,
    x: 0,
    y: w / 2 - 0.1,
    z: 0,
    w,
    h: w,
    yaw: random() * Math.PI,
    color: [light, light * (dark ? 0.97 : 1.02), light * 0.95],
    crown: { centre: fp(F, 0, 0.62 * h, 0), size: [0.35 * h, 0.5 * h, 0.35 * h] },
  })
  return true
}

/** rad, between neighbours on a spiral that spreads points evenly over a ball */
const GOLDEN_ANGLE = 2.39996

function leafyTree(chunk: Chunk, tree: Shape, tile: PlantTile): void {
  const { F, conifer, dark, crownR, trunkH, random } = tree
  const cy = WALK_H + trunkH + crownR * (conifer ? 1 : 0.7)
  const [wide, tall] = (conifer ? [0.62, 1.5] : [1.1, 0.92]).map(v => v * crownR)
  trunk(chunk, tree, 0.2, 0.09, trunkH + 0.5 * crownR, 6)
  // Without a core the sky would show between the leaves. The shader knows leaves by these colours.
  const [rx, ry] = [0.72 * wide, 0.72 * tall]
  ico(chunk.B, F, 0, cy, 0, rx, ry, rx, colors.leafB, mixc(colors.leafB, colors.leafA, 0.3), random, null, true)

  const tint: Rgb = dark ? [0.92, 1, 0.9] : conifer ? [0.78, 0.9, 0.86] : [1, 1, 0.95]
  const crown = { centre: fp(F, 0, cy, 0), size: [wide, tall, wide] as const }
  const count = conifer ? 16 : 22
  for (let i = 0; i < count; i++) {
    const up = 1 - (2 * (i + 0.5)) / count + (random() - 0.5) * 0.15
    const ring = Math.sqrt(Math.max(0, 1 - up * up))
    const angle = i * GOLDEN_ANGLE + random() * 0.5
    const depth = 0.55 + random() * 0.25
    const size = crownR * (conifer ? 0.85 : 1.05) * (0.85 + random() * 0.35)
    const light = (0.82 + 0.11 * (up + 1)) * (0.94 + random() * 0.12)
    cardX(chunk, F, {
      cell: tile.cell,
      x: Math.cos(angle) * ring * wide * depth,
      y: cy + up * tall * depth,
      z: Math.sin(angle) * ring * wide * depth,
      w: size,
      h: size,
      yaw: random() * Math.PI,
      color: mulc(tint, light),
      crown,
    })
  }
}
