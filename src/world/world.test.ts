/*
 * Pins the generated road down, so that a stored drive finds the same road when it goes on. One
 * group of tests hashes the lists of a finished world and compares the hash with a known number,
 * which shows any change of value, field order or sharing. The others build small worlds and check
 * how they start, which version flags they accept, how they are trimmed and how they answer
 * questions about a position. The last one checks that a subclass and its copies lay their own
 * road.
 */
import { expect, test } from 'vitest'
import { strHash } from '../core/hash'
import { World } from './world'

/** A number for all records of a road, field by field in their order; shared records count as shared. */
function fingerprint(w: World): number {
  // Objects are numbered as they are met, and the number is set before the members are walked. A
  // second mention, even from inside the object itself, becomes a reference such as #12, and
  // circular records come to an end.
  const seen = new Map<object, number>()
  const parts: string[] = []
  const walk = (value: unknown): void => {
    // Six decimals count: 0.1 + 0.2 and 0.3 both become 300000.
    if (typeof value === 'number') parts.push(String(Math.round(value * 1e6) + 0))
    else if (typeof value !== 'object' || value === null) parts.push(String(value))
    else if (seen.has(value)) parts.push(`#${seen.get(value)}`)
    else {
      seen.set(value, seen.size)
      // Keys come in the order in which they were set, so a moved field changes the hash as much
      // as a changed value does.
      for (const [key, member] of Object.entries(value)) {
        parts.push(key)
        walk(member)
      }
    }
  }
  walk([w.segs, w.inters, w.obst, w.gores, w.lims])
  return strHash(parts.join())
}

/** A drive with turns, trimming and a highway. */
function drive(w: World): World {
  w.ensure(600)
  w.turn(w.inters[1], 'R')
  w.ensure(900)
  w.trim(1500)
  w.turn(w.nextInter(2500)!, 'L')
  w.hwRoute(3000, { seed: 9, name: '机场高速', sign: '机场', tname: '机场收费站', zGore: 4000, zGoal: 9000 })
  w.ensure(w.last() + 200)
  return w
}

// A road that is stored with a drive is laid anew when the drive goes on, and has to be the same. Change these numbers
// only together with a version flag that keeps the older road for older drives.
test.each<[string, number, number[], number]>([
  ['plain', 1, [], 1219027819],
  ['with everything', 1, [1, 4, 1, 1, 2], 48053238],
  ['with bored tunnels and kerbside stations', 77, [1, 1, 1, 1], -16164604],
  ['with cuttings', 4242, [1, 3, 1, 1, 2], -1496075690],
])('10 km of a road %s stay as they are', (_, seed, flags, known) => {
  const w = new World(seed, ...flags)
  w.ensure(2000)
  expect(fingerprint(w)).toBe(known)
})

test('the same operations build the same road, record by record', () => {
  const roads = [1, 2].map(() => fingerprint(drive(new World(5, 1, 4, 1, 1, 2))))
  expect(roads).toEqual([1073162307, 1073162307])
})

test('a new road is straight and level, with a lamp every 50 m on either side', () => {
  const w = new World(8)
  expect(w.segs.map(s => [s.i, s.curve, s.y2])).toEqual(Array.from({ length: 30 }, (_, i) => [i, 0, 0]))
  // The sign tells the side and the number the segment. Lamps come every 5 segments, or 25 m, on
  // alternating sides, which makes 50 m on each. Segment 0 on side -1 gives -0, which toEqual
  // tells apart from 0.
  const lamps = w.segs.flatMap(s => s.sp.filter(o => o.t === 'lamp').map(o => o.side * s.i))
  expect(lamps).toEqual([-0, 5, -10, 15, -20, 25])
})

test('flags of unknown versions are left out', () => {
  const flags = ({
    bridgeVersion,
    tunnelVersion,
    energyVersion,
    energyStationVersion,
    taxiStationLayoutVersion,
  }: World) => [bridgeVersion, tunnelVersion, energyVersion, energyStationVersion, taxiStationLayoutVersion]
  // The last two flags would be valid by themselves, but they are read only when the energy
  // version is 1.
  expect(flags(new World(1, 2, 5, 0, 1, 2))).toEqual(Array(5).fill(undefined))
  expect(flags(new World(1, 1, 2, 1, 1, 2))).toEqual([1, 2, 1, 1, 2])
  // A flag that is left out must not exist even as an undefined key, or it would come before rs.
  expect(Object.keys(new World(1, 2, 5, 0, 1, 2))[0]).toBe('rs')
})

test('road behind the car goes in batches, and with it all that lies there', () => {
  const w = new World(2)
  w.ensure(600)
  w.trim(1000)
  expect(w.first).toBe(0)
  // Segments are 5 m long, so first = 200 means that the road now begins at 1000 m.
  w.trim(1150)
  expect(w.first).toBe(200)
  expect(w.segs[0].i).toBe(200)
  expect(w.inters.every(it => it.zEnd >= 1000)).toBe(true)
  expect(w.obst.every(o => o.z >= 1000)).toBe(true)
  // Before the start of the road seg falls back to the first segment, while segAt answers null.
  expect(w.seg(10)).toBe(w.segs[0])
  expect(w.segAt(50)).toBeNull()
})

test('questions about a position', () => {
  const w = new World(3)
  w.ensure(400)
  const it = w.inters[0]
  expect(w.inInter(it.zEnd, 0)).toBe(it)
  expect(w.inInter(it.zEnd + 0.01, 0)).toBeNull()
  expect(w.inInter(it.zStop - 9, 10)).toBe(it)
  expect(w.nextInter(it.zStop)).toBe(it)
  expect(w.nextInter(it.zStop + 1)).toBe(w.inters[1])
  expect(w.nextInter(1e6)).toBeNull()
  expect([w.owAt(1e6), w.pLAt(1e6)]).toEqual([0, -5.25])
  expect([w.laneOk(-3.85, 100), w.laneOk(-3.5, 100)]).toEqual([false, true])
})

test('what a variant lays is what everyone drives on, its copies too', () => {
  class Hill extends World {
    /**
     * Only declared: a real field would be initialised after super() and wipe out what prepare had
     * stored.
     */
    declare rise: number
    override prepare(rise: unknown): void {
      this.rise = rise as number
    }
    override block(): void {
      this.add(0, this.lastY + this.rise, 0)
    }
  }
  const w = new Hill(1, 0, 0, 0, 0, 0, 0.5)
  // The 30 level segments of the start end with index 29. The 100 after them rise 0.5 m each,
  // which makes 50 m.
  expect(w.seg(129).y2).toBe(50)
  w.turn = () => false
  const copy = w.shadow(true)
  expect(copy).toBeInstanceOf(Hill)
  expect(copy.turn).toBe(w.turn)
  expect(copy.seg(149).y2).toBe(60)
  expect(w.last()).toBe(129)
})
