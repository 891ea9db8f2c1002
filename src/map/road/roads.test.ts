/*
 * Lays roads of the map as worlds and holds them against the network that they come from. The
 * worlds for runs in town and for drives between cities are laid once, while the suite is
 * collected, and most of its tests read them, so no test may change them. The tests outside the
 * suite lay their own worlds: they drive long chains of junctions, compare ways of taking a turn,
 * refuse broken saves and look through a year of incidents. A world's z is minus the map's y,
 * hence the sign wherever a position passes from one to the other.
 */
import { describe, expect, test } from 'vitest'
import { wrapAngle } from '../../core/math'
import { clone } from '../../core/plain-data'
import { pick, rng } from '../../core/random'
import { boardTexts, signTexts } from '../../render/look/atlases/sign-texts'
import { mapParts } from '../../shell/packages/map-parts'
import { bringMap } from '../../sim/on-map/city-map'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import { HW } from '../../world/highway/constants'
import type { Direction, Intersection } from '../../world/junction'
import type { World } from '../../world/world'
import { network } from '../network/build'
import { isIntercity } from '../network/legs'
import { energyStops, stopEntry } from '../routes/stops'
import { allRuns, freshWorld, roadAlong, roadFrom, runsOutOfCities, toCity, toJunction } from './drives.fixture'
import { exitsAt, isAgainst } from './junctions'
import { mapWorld } from './map-world'
import type { ResumeSpot } from './records'
import { runOf, seenFrom } from './traversal'

const map = network()

/**
 * Along and across the stop line the junction may each be off by less than 2.6 m. The heading is
 * far stricter: 6 digits allow an error below 0.0000005 rad, 3 digits one below 0.0005. The
 * difference is wrapped, so that a full turn between the two headings counts as none.
 */
function expectAtStopLine({ mapNode, mapLeg, IF }: Intersection, headingDigits = 6): void {
  const stopLine = map.stopLine(mapNode!, mapLeg!)!
  const { s, lat } = seenFrom(stopLine, IF.x, -IF.z)
  expect(Math.max(Math.abs(s), Math.abs(lat)), `${mapNode}:${mapLeg}`).toBeLessThan(2.6)
  expect(wrapAngle(IF.th - stopLine[2])).toBeCloseTo(0, headingDigits)
}

/**
 * An object that several segments list counts once.
 */
const objectsOn = (w: World) => [...new Set(w.segs.flatMap(s => s.sp))]

test.each(map.cityIds)('errors of rounding never add up on a long drive through %s', city => {
  // Seeded by the length of the city's id, so a failing drive can be repeated exactly.
  const R = rng(city.length)
  const w = roadFrom(map.start(city)!, { lite: true })
  for (let n = 0; n < 120; n++) {
    const it = toJunction(w)
    expectAtStopLine(it)
    const exits = Object.entries(exitsAt(it.mapNode!, it.mapLeg!))
    // An exit may be missing, run against the traffic or leave the city; none of these is drawn,
    // so that all 120 junctions are joined by city streets. Each one is measured against the map,
    // not against the junction before it, so a drift would show as it grows.
    const [dir] = pick(
      R,
      exits.filter(([, run]) => run && !isAgainst(run) && !isIntercity(run.edge)),
    )
    w.turn(it, dir as Direction)
    w.trim(it.zStop - 50)
  }
})

describe('every road', () => {
  const inTown = allRuns()
    .filter(run => !isIntercity(run.edge))
    .map(run => roadAlong(run))
  // A provincial road is driven once, with a callback that answers false throughout. Other runs
  // out of a city are driven four times with different answers, because the first test below
  // demands that the ramps of all interchanges turn up among these drives.
  const between = runsOutOfCities().flatMap(run =>
    (run.edge.kind === 'prov'
      ? [() => false]
      : [
          () => false,
          (kind: string) => kind === 'sa',
          (_: string, n: number) => n !== 1,
          (_: string, n: number) => n > 0,
        ]
    ).map(takes => {
      const w = roadAlong(run, { openRoad: true })
      toCity(w, takes)
      return w
    }),
  )
  for (const w of inTown) toJunction(w)
  // Roads in town come first: the test of resuming tells the two groups apart by `inTown.length`.
  const worlds = [...inTown, ...between]

  test('ends at the junction that the map has, without a jump on the way', () => {
    for (const w of worlds) {
      expectAtStopLine(w.inters[0])
      // The distance between neighbouring segments plus the step in height from the end of one to
      // the start of the next. On a level joint this is `C.SEG`; a step of 2 cm makes it 0.02
      // more, which is over the limit of 0.01.
      const steps = w.segs
        .slice(1)
        .map((s, k) => Math.hypot(s.X - w.segs[k].X, s.Z - w.segs[k].Z) + Math.abs(s.y1 - w.segs[k].y2))
      expect(steps.filter(step => Math.abs(step - C.SEG) > 0.01)).toEqual([])
    }
    const ramps = new Set(between.flatMap(w => w.segs.map(s => s.mapAt?.hub)))
    expect(map.hubs.map(hub => hub.id).filter(id => !ramps.has(id))).toEqual([])
  })

  test('is laid in pieces, for a picture waits for each', () => {
    const pieces = allRuns()
      .filter(run => run.edge.kind === 'prov')
      .flatMap(run => {
        const w = roadAlong(run, { lite: true })
        // Segment numbers after each block. Ends of 40, 340 and 700 would give pieces of 300 and
        // 360 segments; what was laid before the first block is not counted.
        const ends = [w.last()]
        while (!w.inters.length) {
          w.block()
          ends.push(w.last())
        }
        return ends.slice(1).map((end, k) => end - ends[k])
      })
    expect(Math.max(...pieces)).toBeLessThan(500)
  })

  test('has all fields in all its pieces, for a browser reads records of one shape faster', () => {
    // The keys are joined in the order in which they were set, so that order matters too. An
    // optional field has to be present as undefined instead of being left out.
    const shapes = new Set(worlds.flatMap(w => w.segs.map(s => Object.keys(s).join())))
    expect(shapes.size).toBe(1)
  })

  test('is seen to go on behind an interchange as far as its main line does, with cars on it', () => {
    const faults = between.flatMap(w =>
      w.gores.flatMap(({ hub, dir, i, ghostMax = 0 }) => {
        // `i` counts from the start of the road, while `segs` begins at segment `first`. The
        // motorway behind the fork counts up to its first segment of another kind, and no further
        // than `MAIN_STUB` segments. With 600 m of it, a `ghostMax` of 490 passes and 489 is a
        // fault.
        const behind = w.segs.slice(i + 1 - w.first).findIndex(s => s.hw !== 'hw')
        const most = Math.min(behind, HW.MAIN_STUB) * C.SEG
        return hub && dir === 'S' && ghostMax < most - 110 ? `${hub}: ${ghostMax} of ${most}` : []
      }),
    )
    expect([...new Set(faults)]).toEqual([])
  })

  test('is seen behind an interchange where it is laid once the ramp is passed by', () => {
    const apart = between.flatMap(w =>
      w.gores.flatMap(fork => {
        const { hub, dir, i } = fork
        if (!hub || dir !== 'S') return []
        const seen = w.courseBehind(fork)!
        const laid = w.segs.slice(i + 1 - w.first, i + 1 - w.first + seen.length)
        const end = laid.findIndex(s => s.hw !== 'hw')
        // Compared as far as the motorway goes; without an end to it, all that was seen is
        // compared.
        return laid.slice(0, end < 0 ? undefined : end).map((s, k) => Math.hypot(s.X - seen[k].X, s.Z - seen[k].Z))
      }),
    )
    // Without this an empty list would pass, for the maximum of nothing is minus infinity.
    expect(apart.length).toBeGreaterThan(500)
    expect(Math.max(...apart)).toBeLessThan(0.5)
  })

  test('crosses water on a bridge, and has nothing standing in it', () => {
    const frame = emptyFrame()
    const isWet = (w: World, z: number, u: number) => {
      const f = w.frame(z, frame)
      return !!map.waterAt(f.x + f.rx * u, -(f.z + f.rz * u))
    }
    const faults = worlds.flatMap(w => [
      ...w.segs.filter(s => !s.bridge && !s.dead && isWet(w, s.z, 0)).map(s => `road ${s.mapAt?.edge}`),
      ...objectsOn(w).flatMap(o => {
        if (o.t === 'gorea') return []
        // Metres to the right of the road, negative on the left. A box is judged by its middle: on
        // side -1, with `u0` 10 and a depth of 6, that is -13. Kinds that give null are not looked
        // at.
        const u =
          o.t === 'box' && o.st !== 'nb' ? o.side * (o.u0 + o.d / 2) : o.t === 'tree' || o.t === 'pyl' ? o.u : null
        return u !== null && w.segAt(o.z) && isWet(w, o.z, u) ? `${o.t} ${w.segAt(o.z)?.mapAt?.edge}` : []
      }),
    ])
    expect([...new Set(faults)]).toEqual([])
  })

  test('has its energy stops, under the ids that the navigation leads to, and its depot', () => {
    const throughAreas = energyStops()
      .filter(stop => stop.venue === 'sa')
      .map(stop => mapWorld.resume(freshWorld(), { ...stop, ph: 'main', s: stopEntry(stop) - 100, lat: 0 }))
    for (const w of throughAreas) w.ensure(120)
    const laid = new Set(
      [...worlds, ...throughAreas].flatMap(w => w.energyStations(0, w.last() * C.SEG).map(station => station.id)),
    )
    // Sorted lists must be equal, so a station that the navigation does not know fails as well as
    // one that was never laid.
    expect([...laid].sort()).toEqual(
      energyStops()
        .map(stop => stop.id)
        .sort(),
    )
    for (const city of map.cityIds) {
      const w = roadFrom(mapWorld.depotStart(city))
      w.ensure(46)
      expect(mapWorld.depotAt(w, city)!.z).toBeCloseTo(mapWorld.DEPOT_LEAD, 0)
    }
  })

  test('has a cell in the text atlas for all that its signs say', () => {
    bringMap()
    const cells = new Set([...signTexts(), ...boardTexts(), ...mapParts.signTexts()])
    // Each kind of object names its texts in fields of its own. A new kind with writing needs a
    // line here, or it falls through to the empty list and its texts go unchecked.
    const said = worlds.flatMap(objectsOn).flatMap(o => {
      if (o.t === 'hsign') return [o.a, o.b, o.one]
      if (o.t === 'gantry') return [o.a, o.b, o.sub]
      if (o.t === 'guide') return [o.road, o.cross, o.crossL]
      if (o.t === 'dboard') return o.rows.flatMap(({ name, km }) => [name, km])
      if (o.t === 'energy-ahead') return [o.name, o.distance]
      return o.t === 'sign' ? [o.plate] : o.t === 'toll' ? [o.name] : []
    })
    expect([...new Set(said)].filter(text => text && !cells.has(text))).toEqual([])
  })

  test('can be resumed wherever it offers a spot', () => {
    let resumed = 0
    for (const [n, w] of worlds.entries()) {
      // Samples lie 1900 m apart, from a start that shifts with the world's number: world 9 begins
      // at 70 + 2 * 25 = 120 m. Drives between cities are all sampled, roads in town only at every
      // fifth number.
      for (let z = 70 + (n % 7) * 25; z < w.last() * C.SEG && (n % 5 === 0 || n >= inTown.length); z += 1900) {
        const spot = mapWorld.resumeSpot(w, z)
        if (!spot) continue
        const again = mapWorld.resume(Object.assign(freshWorld(2), { lite: true }), clone(spot))
        // The new road begins `RESUME_CAR` metres behind the car, so the old place is found at
        // that z.
        const [before, after] = [w.frame(z, emptyFrame()), again.frame(mapWorld.RESUME_CAR, emptyFrame())]
        expect(
          Math.hypot(after.x - before.x, after.y - before.y, after.z - before.z),
          JSON.stringify(spot),
        ).toBeLessThan(1.2)
        expectAtStopLine(
          toCity(again, () => false),
          3,
        )
        resumed++
      }
    }
    // Places without a spot are skipped; this keeps the test from passing on skips alone.
    expect(resumed).toBeGreaterThan(100)
  })
})

test.each([
  ['lc-r1c7', 1, 'S'],
  ['lc-r2c9', 0, 'L'],
  ['lc-r8c8', 1, 'R'],
  ['hz-r1c2', 1, 'L'],
] as const)('behind %s, leg %i, %s: a copy, a prepared turn and the turn itself lay one road', (node, leg, dir) => {
  const laid = (way: (w: World, it: Intersection) => World) => {
    const start = roadAlong(runOf(node, leg)!, { incidentDay: 3 })
    const w = way(start, toJunction(start))
    w.ensure(700)
    const segments = w.segs
      .slice(0, 700)
      .map(({ X, Z, th, y2, lim, mapAt, mapS, tripAt }) => [X, Z, th, y2, lim, mapAt, mapS, tripAt])
    // One way may have laid more road ahead than another, so the lists are compared over the first
    // 3000 m only.
    const near = <T extends { z: number }>(list: readonly T[] = []) => list.filter(({ z }) => z < 3000)
    return {
      road: [segments, near(w.gores).map(g => [g.id, g.z]), near(w.obst).map(o => o.mapIncident)],
      depots: near(w.depots),
    }
  }
  const direct = laid((w, it) => {
    w.turn(it, dir)
    return w
  })
  const prepared = laid((w, it) => {
    // The fork is laid ahead and its result dropped; the turn is then made on the world itself.
    // For "S" no fork is prepared, so that case repeats the direct turn.
    if (dir !== 'S') w.fork(it, dir)!.ensure(400)
    w.turn(it, dir)
    return w
  })
  const copy = laid((w, it) => {
    const shadow = w.shadow(true)
    shadow.branch(it, dir)
    return shadow
  })
  expect(prepared).toEqual(direct)
  expect(copy.road).toEqual(direct.road)
})

// Each change spoils one field of the spot. "constructor" is a name that plain objects inherit,
// the leg "1" is no integer but a string, "main" needs a motorway, and a `lat` of 11 is beyond the
// 10 m allowed.
test.each<Partial<Record<keyof ResumeSpot, unknown>>>([
  { node: 'constructor' },
  { node: 'lc-r8c4', leg: 2 },
  { leg: '1' },
  { ph: 'main' },
  { s: Number.NaN },
  { s: 1e6 },
  { lat: 11 },
])('a spot with %j is refused, and the world stays as it was', change => {
  const w = freshWorld()
  const spot = { node: 'lc-r4c4', leg: 1, ph: 'street', s: 100, lat: 0, ...change } as ResumeSpot
  expect(() => mapWorld.resume(w, spot)).toThrow('真地图：续跑的位置不在地图上')
  // The spot is checked before anything is installed, so the world must still answer as one
  // without a map.
  expect([w.mapWorld, mapWorld.locate(w, 30), mapWorld.ahead(w, 30), mapWorld.resumeSpot(w, 30)]).toEqual([
    undefined,
    null,
    [],
    null,
  ])
})

test('a year of incidents keeps clear of junctions, stations, places, depots and bridges', () => {
  const kinds = new Set<string>()
  for (const edge of map.edges) {
    // Pairs of a centre and the room to keep on either side, in centre-line metres of the edge.
    // For water that is half the crossing and 42 m more.
    const fixed = [
      ...[0, edge.len].map(c => [c, map.STOP + 80]),
      ...map.placesOn(edge.id).map(({ c }) => [c, 30]),
      ...map.stationsOn(edge.id).map(({ c }) => [c, 80]),
      ...map.depotsOn(edge.id).map(({ c }) => [c, 90]),
      ...map.waterCrossings(edge.id).map(({ c0, c1 }) => [(c0 + c1) / 2, (c1 - c0) / 2 + 42]),
    ]
    const year = Array.from({ length: 365 }, (_, day) => mapWorld.incidents(edge.id, day)).flat()
    expect(
      year.filter(({ c0, c1 }) => fixed.some(([c, room]) => c1 > c - room + 1e-6 && c0 < c + room - 1e-6)),
    ).toEqual([])
    for (const { kind } of year) kinds.add(`${edge.kind} ${edge.one ?? 0} ${kind}`)
  }
  // Holds both ways: all three kinds occur within the year, and none on another sort of edge or on
  // one with `one` set.
  expect([...kinds].sort()).toEqual(['street 0 accident', 'street 0 parking', 'street 0 work'])
})

test('an incident lies at one place for both directions, and never under a car that resumes', () => {
  const edge = map.edge('lc-r2c4-lc-r2c5')!
  const day = Array.from({ length: 99 }, (_, day) => day).find(
    day => mapWorld.incidents(edge.id, day)[0]?.kind === 'parking',
  )!
  const [{ id, c }] = mapWorld.incidents(edge.id, day)
  // The same edge is driven from either end, and the middle of the obstacle is turned into a world
  // position each time, since its z and x differ between the two drives.
  const [there, back] = [runOf(edge.a, edge.ka)!, runOf(edge.b, edge.kb)!].map(run => {
    const w = roadAlong(run, { incidentDay: day })
    toJunction(w)
    const { z, len, x } = w.obst.find(o => o.mapIncident === id)!
    const f = w.frame(z + len / 2, emptyFrame())
    return [f.x + f.rx * x, f.z + f.rz * x]
  })
  expect(Math.hypot(there[0] - back[0], there[1] - back[1])).toBeLessThan(0.1)

  // The spot lies 30 m before the incident. The day must be set before resuming, for that is when
  // the incidents near the car are noted as ones to leave out.
  const spot = { node: edge.a, leg: edge.ka, ph: 'street', s: mapWorld.laneAt(edge.id, c, 1)! - 30, lat: 0 } as const
  const w = mapWorld.resume(Object.assign(freshWorld(), { incidentDay: day }), spot)
  toJunction(w)
  expect(w.obst.map(o => o.mapIncident)).not.toContain(id)
})
