// Two tethered balloons and their camp, in the middle of a loop. +z points to the loop's neck.
import { ease, wrapAngle } from '../../core/math'
import { rng } from '../../core/random'
import { lin, type Vec3 } from '../geometry'
import { ALL5, BOT, TOP, XN } from '../shapes'
import { beam, rod } from './bars'
import { around, both, CAP, FINE, type Kit, patch, polar, polygon, SIDES, skin, TAU } from './kit'
import type { BuildMoving } from './moving'
import { COL, MILL_E } from './palette'
import { BELOW_ROOF, bench, lamp, lawn, tree } from './props'

/** s of a flight: on the ground, climbing or sinking, aloft */
const REST = 26
const RISE = 36
const HOLD = 52
/**
 * 26 + 2 × 36 + 52 = 150 s. The second balloon's `off` of 75 is half of that, so it is aloft while
 * the first one rests.
 */
const CYCLE = REST + 2 * RISE + HOLD
/**
 * Has to be even, or two gores of the same colour would meet where the circle closes.
 */
const GORES = 16
/** m above the basket's floor: the burner's outlet, the envelope's throat */
const MOUTH = 4.2
const THROAT = MOUTH + 1.6
/**
 * Height of the tether post, and so also where the rope begins.
 */
const POST = 0.7
/** z where the path forks */
const FORK = -10
/** radius and height above the throat */
// biome-ignore format: a profile
const ENVELOPE = [[1.5, 0], [2.7, 1.9], [4.9, 4.3], [7, 7.2], [8.3, 10.3], [8.7, 13.1], [8.3, 15.8], [7.2, 18.2], [5.2, 20.3], [2.7, 21.8], [0, 22.3]]
/** `h`: m aloft; `off`: s ahead in the flight; colours of two gores, band, crown and skirt */
export const SPOTS = [
  { x: -24, z: -6, h: 30, off: 0, colors: ['#f26b1d', '#ffcf3f', '#fff3df', '#d7263d', '#7a2a1c'] },
  { x: 26, z: -18, h: 42, off: 75, colors: ['#1f8a8a', '#f4f0e4', '#ffcf3f', '#2b59c3', '#173e57'] },
]
type Spot = (typeof SPOTS)[number]
const GRAVEL = skin('stone', 3.2)

/**
 * The flight follows from the time alone, with nothing carried over between calls. The result is
 * written into `state`, so a caller that passes its own object must read it before the next call.
 */
export function balloonAt(t: number, { h, off }: Spot, state = { y: 0, burn: false }): typeof state {
  // The double remainder keeps negative times in range too. The result runs from -26 to 124: below
  // 0 the balloon rests, up to 36 it climbs, up to 88 it stays aloft, then it sinks.
  const climbing = ((((t + off) % CYCLE) + CYCLE) % CYCLE) - REST
  const aloft = climbing - RISE
  if (aloft < 0) {
    // At rest the ratio is negative, so staying on the ground depends on `ease` giving 0 there.
    state.y = h * ease(climbing / RISE)
    // The burner starts 4 s before lift-off, then burns 3.5 s out of 6.
    state.burn = climbing < 0 ? climbing > -4 : climbing % 6 < 3.5
  } else {
    // The sway makes one whole turn during HOLD, so it begins and ends at h and the sinking starts
    // without a jump. With off = 0 and h = 30, t = 70 gives aloft = 8 and a height of about 31.
    state.y = aloft < HOLD ? h + 1.2 * Math.sin((aloft / HOLD) * TAU) : h * ease(1 - (aloft - HOLD) / RISE)
    state.burn = aloft < HOLD && aloft % 13 < 1.6
  }
  return state
}

function launchPad(camp: Kit, { x, z }: Spot): void {
  // The path ends beside the pad's centre, 10 m nearer to the camp's axis and 2 m towards +z:
  // (-14, -4) for the balloon at (-24, -6).
  const [ex, ez] = [x - 10 * Math.sign(x), z + 2]
  beam(camp, [0, 0.05, FORK], [ex, 0.05, ez], [0.06, 2.6], COL.path)
  // Samples the path from that end back to the fork, relative to the pad's centre.
  const way = Array.from({ length: 101 }, (_, i) => [ex * (1 - i / 100) - x, ez + ((FORK - ez) * i) / 100 - z])
  // The first sample at least 13 m out is where the path crosses the fence. For the first balloon
  // that is i = 22, at about (13.1, 0.7).
  const [gx, gz] = way.find(point => Math.hypot(...point) >= 13) ?? [0, 1]
  const pad = camp.at(x, z)
  pad.fan(polygon(11, 24), 0.05, COL.path, GRAVEL)
  pad.box(both(0.3), [0.05, POST], both(0.3), COL.dark)
  const posts = polygon(13, 24)
  posts.forEach(([px, pz], i) => {
    // Leaves out the sections whose middle is within 0.27 rad of the path. Sections are 0.26 rad
    // wide, so two or three fall away. The difference must be wrapped, since the second balloon's
    // path arrives near an angle of π.
    if (Math.abs(wrapAngle(((i + 0.5) / 24) * TAU - Math.atan2(gz, gx))) < 0.27) return
    const [nx, nz] = posts[(i + 1) % 24]
    beam(pad, [px, 0.95, pz], [nx, 0.95, nz], 0.08, COL.rail, FINE)
    pad.box(around(px, 0.05), [0, 1], around(pz, 0.05), COL.rail, FINE)
  })
}

export function balloonCamp(kit: Kit, { rEdge }: { rEdge?: number }): void {
  const r = rEdge || 146
  lawn(kit, r)
  for (const spot of SPOTS) launchPad(kit, spot)
  kit.box(both(1.5), [0.02, 0.18], [FORK, r - 1], COL.path, GRAVEL)
  const kiosk = kit.at(6.5, r - 26)
  kiosk.box(both(2), [0, 2.8], both(1.6), COL.white)
  kiosk.box(around(-2, 0.05), [0.9, 2.1], both(1.1), COL.glass, { glow: MILL_E, faces: XN })
  for (let k = 0; k < 6; k++)
    kiosk.box([-2.9, -1.9], [2.75, 2.95], around(0.6 * k - 1.5, 0.3), k % 2 ? COL.white : COL.red)
  kiosk.mark('block', both(2), both(1.6), 2.8 - BELOW_ROOF)
  kiosk.hip(2.2, 2.8, 1.2, COL.red)
  // The lamps alternate: those on the right stand 10 m farther along than those on the left.
  for (let z = 4; z < r - 6; z += 20) for (const s of SIDES) lamp(kit, s * 2.1, 0, s < 0 ? z : z + 10, 3.6)
  for (const [x, back] of [
    [-4, 40],
    [-4, 60],
    [4, 50],
  ])
    bench(kit.at(x, r - back, -TAU / 4), 0, 0.45)
  // A fixed seed gives the same trees on each build; an extra draw in between would change the
  // trees after it.
  const random = rng(71)
  for (let k = 0; k < 28; k++) {
    const a = (k / 28) * TAU + 0.05
    // Keeps trees off the sector within about 0.45 rad of +z, through which the path leads.
    if (Math.sin(a) <= 0.9) tree(kit, polar(Math.min(r - 10, 64) + 6 * (k % 3), a), 0.9 + 0.45 * random(), random)
  }
}

function balloon(kit: Kit, { colors }: Spot): void {
  const [even, odd, band, crown, skirt] = colors.map(lin)
  for (let i = 0; i < GORES; i++) {
    const gore = i % 2 ? odd : even
    const point = (k: number, r: number, y: number): Vec3 => [
      Math.cos((k / GORES) * TAU) * r,
      y,
      Math.sin((k / GORES) * TAU) * r,
    ]
    // Length along the envelope so far, in tiles of 5 m, so that the fabric keeps its scale from
    // panel to panel. The first panel adds 2.25 / 5 = 0.45.
    let v = 0
    ;[skirt, skirt, gore, gore, band, gore, gore, gore, crown, crown].forEach((color, j) => {
      // Takes two neighbouring points of the profile, so the ten colours need its eleven points.
      // The last radius is 0, which narrows the top panel to a triangle.
      const [[r0, y0], [r1, y1]] = ENVELOPE.slice(j)
      const corners = [
        point(i, r0, THROAT + y0),
        point(i + 1, r0, THROAT + y0),
        point(i + 1, r1, THROAT + y1),
        point(i, r1, THROAT + y1),
      ]
      const next = v + Math.hypot(r1 - r0, y1 - y0) / 5
      // The direction is the profile's step turned by a right angle: it tilts down where the
      // envelope widens and up where it narrows.
      kit.face(corners, point(i + 0.5, y1 - y0, r0 - r1), color, { tile: 'fabric' }, patch(0, 1, v, next))
      // The two skirt panels get an inner side as well, for one can look into the open throat.
      if (j < 2) kit.face(corners, point(i + 0.5, y0 - y1, r1 - r0), skirt)
      v = next
    })
  }
  for (const x of SIDES) {
    for (const z of SIDES) {
      // The upper ends are 1.55 m from the axis, just inside the skirt, which is 1.56 m wide at
      // that height.
      beam(kit, [0.68 * x, 1.15, 0.68 * z], [1.096 * x, THROAT + 0.1, 1.096 * z], 0.05, COL.dark)
      rod(kit, [0.62 * x, 1.15, 0.62 * z], [0.3 * x, MOUTH - 0.6, 0.3 * z], [0.04, 0.04], 4, COL.steel)
      kit.box(around(0.7 * x, 0.05), [1.24, 1.9], around(0.7 * z, 0.05), COL.trunk)
    }
    kit.cyl([0.16 * x, MOUTH - 0.55, 0], [0.14, 0.11], 0.5, 6, COL.wheelSteel, CAP)
  }
  kit.box(both(0.42), [MOUTH - 0.75, MOUTH - 0.55], both(0.42), COL.steel)
  kit.box(both(0.75), [0, 1.15], both(0.75), COL.wood, skin('wicker', 0.6, { faces: ALL5 | BOT }))
  kit.box(both(0.8), [1.1, 1.24], both(0.8), COL.trunk)
}

function flames(kit: Kit): void {
  // Starts at 4.15, exactly where the burners end. It is a node of its own so that `tick` can
  // switch it.
  for (const x of both(0.16)) kit.cyl([x, MOUTH - 0.05, 0], [0.16, 0.02], 1.6, 6, COL.flame, { glow: [1, 0.62, 0.22] })
}

export const balloons: BuildMoving = (node, add) => {
  const all = SPOTS.map((spot, i) => {
    const craft = add(node, kit => balloon(kit, spot))
    craft.position.set(spot.x, 0, spot.z)
    craft.scale.setScalar(1.15)
    // A rope of 1 m, to be stretched by its scale. It hangs on `node` and not on the craft, or it
    // would rise and turn with it.
    const rope = add(node, kit => kit.box(both(0.04), [0, 1], both(0.04), COL.dark, { faces: ALL5 & ~TOP }))
    rope.position.set(spot.x, POST, spot.z)
    return { spot, craft, rope, flame: add(craft, flames), turn: 1.3 * i }
  })
  const state = { y: 0, burn: false }
  return {
    center: [0, 40, 0],
    // By the shift's clock, so that a drive that is taken up again finds them where they were.
    tick({ shiftTime }) {
      for (const { spot, craft, rope, flame, turn } of all) {
        // Both balloons share `state`; its values are taken out before the next call overwrites
        // them.
        const { y, burn } = balloonAt(shiftTime, spot, state)
        craft.position.y = y
        craft.rotation.y = turn + 0.02 * shiftTime
        flame.visible = burn
        rope.visible = y > 0.8
        // At y = 30 the rope is 29.3 m long and ends at the basket's floor. On the ground y - POST
        // is negative and would turn the rope upside down, hence the lower limit.
        rope.scale.y = Math.max(0.01, y - POST)
      }
    },
  }
}
