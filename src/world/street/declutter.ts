// Moves things apart that ended up in one place. Draws nothing: the scenery after it stays the same.
import type { RoadsideKinds, RoadsideObject } from '../roadside-objects'
import type { Segment } from '../segments'
import type { World } from '../world'

type Tree = RoadsideKinds['tree']
type Person = RoadsideKinds['ped']

/** A rectangle of ground in road coordinates. */
interface Spot {
  z0: number
  z1: number
  u0: number
  u1: number
}

const around = (z: number, u: number, dz: number, du = dz): Spot => ({ z0: z - dz, z1: z + dz, u0: u - du, u1: u + du })

const overlap = (a: Spot, b: Spot): boolean => a.z0 < b.z1 && b.z0 < a.z1 && a.u0 < b.u1 && b.u0 < a.u1

/** Bikes stand every 0.62 m. */
const BIKE = 0.62

/** The ground an object needs, or null for one that nobody has to give way to. */
function spotOf(o: RoadsideObject): Spot | null {
  switch (o.t) {
    case 'lamp':
    case 'upole':
      return around(o.z, o.u, 0.25)
    case 'sign':
    case 'wsign':
    case 'bstop':
      return around(o.z, o.u, 0.15)
    case 'guide':
      return around(o.z, o.u, 0.22)
    case 'tree':
      return around(o.z, o.u, trunk(o))
    case 'pump':
      return around(o.z, o.u, 1, 0.55)
    case 'pav':
      return around(o.z, o.u, 3)
    case 'bikes': {
      const end = o.z + BIKE * Math.floor((o.z1 - o.z) / BIKE)
      return { z0: o.z - 0.3, z1: end + 0.3, u0: o.u - 0.72, u1: o.u + 0.72 }
    }
    case 'box': {
      if (o.st !== 'kiosk' && o.st !== 'shelter') return null
      const near = o.side * o.u0
      const far = o.side * (o.u0 + o.d)
      return {
        z0: o.z0 - 0.25,
        z1: o.z1 + 0.25,
        u0: Math.min(near, far) - 0.25,
        u1: Math.max(near, far) + 0.25,
      }
    }
    default:
      return null
  }
}

const trunk = (tree: Tree): number => 0.2 * (tree.big ?? 1)
const crown = (tree: Tree): number => (1.4 + 0.7 * tree.k) * (tree.big ?? 1) * 1.05 + 0.3
const personSpot = (z: number, u: number): Spot => around(z, u, 0.25, 0.32)
const sameSide = (a: { u: number }, b: { u: number }): boolean => a.u * b.u > 0
const outward = (o: { u: number }): number => Math.sign(o.u)

const isKind =
  <T extends RoadsideObject['t']>(...kinds: T[]) =>
  (o: RoadsideObject): o is RoadsideKinds[T] =>
    (kinds as string[]).includes(o.t)

/** Signs step out from behind the poles before them. */
function separateSigns(objects: RoadsideObject[]): void {
  const poles = objects.filter(isKind('lamp', 'guide'))
  for (const sign of objects.filter(isKind('sign', 'wsign'))) {
    if (poles.some(pole => sameSide(pole, sign) && Math.abs(pole.z - sign.z) < 1.3)) sign.z += 2.5
  }
}

/** No crown grows into a pavilion's roof. */
function clearPavilions(objects: RoadsideObject[], trees: Tree[]): void {
  for (const pav of objects.filter(isKind('pav'))) {
    for (const tree of trees) {
      const gap = 2.9 + crown(tree)
      if (sameSide(tree, pav) && Math.abs(tree.z - pav.z) < gap && Math.abs(tree.u - pav.u) < gap) {
        tree.u = pav.u + outward(pav) * gap
      }
    }
  }
}

function separateTrunks(trees: Tree[]): void {
  trees.forEach((tree, i) => {
    for (let j = 0; j < i; j++) {
      const earlier = trees[j]
      const gap = trunk(tree) + trunk(earlier)
      if (sameSide(tree, earlier) && Math.abs(tree.z - earlier.z) < gap && Math.abs(tree.u - earlier.u) < gap) {
        tree.u = earlier.u + outward(tree) * (gap + 0.3)
      }
    }
  })
}

/** How far a person steps aside along the road, the nearest place first. */
const STEPS = [0, 0.6, -0.6, 1.2, -1.2, 1.8, -1.8, 2.4, -2.4, 3, -3]

/** Finds everybody a free place; returns those for whom there is none. */
function placePeople(people: Person[], fixed: readonly Spot[]): Person[] {
  const taken: Spot[] = []
  return people.filter(person => {
    const surroundings = around(person.z, person.u, 3.5)
    const near = fixed.filter(spot => overlap(spot, surroundings))
    for (const step of STEPS) {
      const spot = personSpot(person.z + step, person.u)
      if (near.some(other => overlap(other, spot)) || taken.some(other => overlap(other, spot))) continue
      person.z += step
      taken.push(spot)
      return false
    }
    return true
  })
}

function remove(segment: Segment | null, person: Person): void {
  if (segment) segment.sp = segment.sp.filter(o => o !== person)
}

export const tidying = {
  /** Objects stay in the list of the segment they were first put on, also when they move to the next one. */
  declutter(i0: number, len: number): void {
    const found = new Set<RoadsideObject>()
    for (let i = i0; i < i0 + len; i++) for (const o of this.seg(i).sp) found.add(o)
    const objects = [...found]
    const trees = objects.filter(isKind('tree'))
    separateSigns(objects)
    clearPavilions(objects, trees)
    separateTrunks(trees)
    const fixed = objects.map(spotOf).filter(spot => spot !== null)
    for (const person of placePeople(objects.filter(isKind('ped')), fixed)) remove(this.segAt(person.z), person)
  },
} satisfies ThisType<World>
