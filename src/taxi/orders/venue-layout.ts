// Puts a destination's building beside the road and takes it away again. Others share the segments (the copy of the road
// that runs ahead of the drive): whatever changes is a copy, and all copies take their places at once.
import { C } from '../../world/constants'
import {
  type BoxObject,
  endOf,
  nearEdge,
  type RoadsideKinds,
  type RoadsideObject,
  rightSide,
  startOf,
} from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import { type VenueKind, venueCampus, venueKind } from '../../world/venues/kinds'
import { EDGE, venueParts } from '../../world/venues/parts'
import type { World } from '../../world/world'

export interface Venue {
  id: string
  name: string
  kind: VenueKind
  /** where people get out, and the segment of it */
  z: number
  mid: number
  z0: number
  z1: number
  /** all of the road beside which something changed */
  sceneFrom: number
  sceneTo: number
  /** by index: the segments that stand in the road, and those whose places they took */
  copies: Map<number, Segment>
  orig: Map<number, Segment>
}

/** m that a venue reaches before and behind its entrance, and how far a place for it is looked for */
export const VENUE_BACK = 24
const ORDINARY = { back: VENUE_BACK, ahead: 16, reach: 60 }
const CAMPUS = { back: 110, ahead: 95, reach: 130 }
/** m around the place where the car stops that a venue must cover */
const CORE = [9, 8] as const
/** m to keep from junctions and other special road, and from energy stations */
const FROM_ROAD = 1
const FROM_STATION = 3

/** m: pieces of a building that are left standing beside a venue, and the gap between them */
const PIECE = 6
const GAP = 0.5
/** m: nothing stands in front of an entrance; signs on blades stick out */
const ENTRANCE = 10
const BLADE = 2
/** m around a campus in which the town gives way to grass */
const SURROUNDINGS = 240
const TOWN = ['resi', 'office', 'shop', 'old', 'mall', 'podium', 'frame', 'mart', 'fence', 'rail']

type Span = [z0: number, z1: number]

/** Marks of those who may not lose anything; no kind of object has all of them. */
type Marked = Partial<
  Record<'energyCity' | 'energyFallback' | 'station' | 'serviceArea' | 'busEnergy' | 'busFuel' | 'venue', unknown>
>

function isStation(o: RoadsideObject): boolean {
  const { energyCity, energyFallback, station } = o as Marked
  const isPart = o.t === 'pump' || o.t === 'gsign' || o.t === 'energy-city-ground'
  return Boolean(energyCity || energyFallback || station || isPart || (o.t === 'box' && o.st === 'canopy'))
}

/** @param both the left side has to be plain too */
function isPlain(s: Segment, both: boolean): boolean {
  const isRoad = s.kind === 0 && !s.hw && !s.inter && !s.bridge && !s.tunnel && !s.tunnelApproach
  return isRoad && !s.energyCityStation && !s.energyDock && !s.openR && !(both && (s.openL || s.networkOpening))
}

/** What keeps a venue away around `z`. */
function* obstructions(w: World, z: number, reach: number, both: boolean): Generator<Span> {
  for (let i = Math.floor((z - reach) / C.SEG); i <= Math.floor((z + reach) / C.SEG); i++) {
    const s = w.segAt(i * C.SEG)
    if (!s || !isPlain(s, both)) {
      yield [i * C.SEG - FROM_ROAD, (i + 1) * C.SEG + FROM_ROAD]
      continue
    }
    for (const o of s.sp) {
      if (isStation(o) && (both || rightSide(o))) yield [startOf(o) - FROM_STATION, endOf(o) + FROM_STATION]
    }
  }
}

/** The free stretch for a venue with its entrance at `z`, or null. */
export function venueSpan(w: World, z: number, campus = false, rightOnly = false): Span | null {
  const { back, ahead, reach } = campus ? CAMPUS : ORDINARY
  let [a, b] = [z - reach, z + reach]
  for (const [from, to] of obstructions(w, z, reach, campus && !rightOnly)) {
    if (from <= z && to >= z) return null
    if (to < z) a = Math.max(a, to)
    else b = Math.min(b, from)
  }
  let z0 = Math.max(a, z - back)
  let z1 = Math.min(b, z + ahead)
  // What is missing at one end is taken at the other.
  z1 = Math.max(z1, Math.min(b, z0 + back + ahead))
  z0 = Math.min(z0, Math.max(a, z1 - back - ahead))
  return z0 <= z - CORE[0] && z1 >= z + CORE[1] ? [z0, z1] : null
}

/** Changes segments in copies, until they are installed together. */
function editor(w: World, id: string) {
  const copies = new Map<number, Segment>()
  const orig = new Map<number, Segment>()

  function copy(i: number): Segment | null {
    const known = copies.get(i)
    if (known) return known
    const s = w.segAt(i * C.SEG)
    if (!s) return null
    const changed = { ...s, sp: [...s.sp], venueStamp: id }
    orig.set(i, s)
    copies.set(i, changed)
    return changed
  }

  return {
    copies,
    orig,
    copy,
    add(o: RoadsideObject): void {
      const [from, to] = [startOf(o), endOf(o)]
      const last = Math.floor((to > from ? to - 0.01 : to) / C.SEG)
      for (let i = Math.floor(from / C.SEG); i <= last; i++) copy(i)?.sp.push(o)
    },
    remove(gone: ReadonlySet<RoadsideObject>, segments: Iterable<Segment>): void {
      for (const { i, sp } of segments) {
        if (!sp.some(o => gone.has(o))) continue
        const s = copy(i)!
        s.sp = s.sp.filter(o => !gone.has(o))
      }
    },
  }
}

type Editor = ReturnType<typeof editor>

const isBehindWalk = (o: RoadsideObject): boolean => Math.abs(nearEdge(o)) > EDGE - 0.2

/** Whether something gives way to the venue from `z0` to `z1`. What stands on the sidewalk stays. */
function givesWay(o: RoadsideObject, z: number, [z0, z1]: Span, campus: boolean): boolean {
  const touches = (margin: number) => endOf(o) > z0 - margin && startOf(o) < z1 + margin
  if (o.t === 'box') return touches(GAP) && o.u0 + o.d > EDGE + 0.2
  if (o.t === 'blade') return touches(BLADE)
  if (o.t === 'venue') return touches(GAP)
  if (o.t === 'tree') {
    if (campus && touches(0)) return true
    if (rightSide(o) && Math.abs(o.z - z) <= ENTRANCE) return true
  }
  return ['tree', 'pav', 'ped', 'crane'].includes(o.t) && touches(GAP) && isBehindWalk(o)
}

/** What is left of a building on both sides of a venue. */
function leftovers(o: BoxObject, [z0, z1]: Span): BoxObject[] {
  const pieces: BoxObject[] = []
  if (z0 - GAP - o.z0 >= PIECE) pieces.push({ ...o, z1: z0 - GAP })
  const z = z1 + GAP
  if (o.z1 - z >= PIECE) pieces.push({ ...o, z, z0: z, seg0: undefined, hid: false })
  return pieces
}

function clear(w: World, edit: Editor, z: number, span: Span, campus: boolean, both: boolean): Span {
  const gone = new Set<RoadsideObject>()
  const [from, to] = [span[0] - 1, span[1] + 1]
  const inside = w.segmentsBetween(from, to)
  for (const s of inside) {
    for (const o of s.sp) if ((both || rightSide(o)) && givesWay(o, z, span, campus)) gone.add(o)
  }
  const boxes = [...gone].filter((o): o is BoxObject => o.t === 'box')
  const scene: Span = [Math.min(from, ...boxes.map(startOf)), Math.max(to, ...boxes.map(endOf))]
  edit.remove(gone, w.segmentsBetween(...scene))
  for (const box of boxes) for (const piece of leftovers(box, span)) edit.add(piece)
  return scene
}

function isTown(o: RoadsideObject): boolean {
  const { energyCity, energyFallback, station, serviceArea, busEnergy, busFuel, venue } = o as Marked
  if (energyCity || energyFallback || station || serviceArea || busEnergy || busFuel || venue) return false
  return o.t === 'blade' || o.t === 'crane' || (o.t === 'box' && TOWN.includes(o.st))
}

/** Around a large site the town gives way to grass and trees. */
function openSurroundings(w: World, edit: Editor, id: string, z: number, [z0, z1]: Span): Span | null {
  const around = w.segmentsBetween(z - SURROUNDINGS, z + SURROUNDINGS).map(s => edit.copies.get(s.i) ?? s)
  const town = new Set(around.filter(s => isPlain(s, true)).flatMap(s => s.sp.filter(isTown)))
  for (const s of around) if (!isPlain(s, true)) for (const o of s.sp) town.delete(o)
  // One building stands on many segments, and goes from all of them.
  const touched = w.segs.map(s => edit.copies.get(s.i) ?? s).filter(s => s.sp.some(o => town.has(o)))
  edit.remove(town, touched)
  for (const { i } of touched) {
    const s = edit.copy(i)!
    s.gL = s.gR = 1
    if (i % 4 !== 0 || (s.z >= z0 && s.z <= z1)) continue
    const u = EDGE + 7 + (i % 3) * 3
    const tree = { t: 'tree', z: s.z + 2, k: 0.4, sp: i % 2, big: 1.8, L: 1, venue: id } as const
    s.sp.push({ ...tree, u } as RoadsideKinds['tree'], { ...tree, u: -u } as RoadsideKinds['tree'])
  }
  return touched.length > 0 ? [touched[0].z, touched.at(-1)!.z + C.SEG] : null
}

const changed = (w: World): void => {
  w.venueN = (w.venueN ?? 0) + 1
}

/** Builds the destination `name` beside the road at `z`. Null where there is no room; then nothing has changed. */
export function venueApply(w: World, z: number, name: string, id: string): Venue | null {
  const kind = venueKind(name)
  const campus = venueCampus(kind, name)
  const wide = venueSpan(w, z, campus)
  const span = wide ?? (campus ? venueSpan(w, z, true, true) : null)
  if (!span) return null
  const both = campus && wide !== null
  const { boxes, decor } = venueParts(kind, name, z, id, ...span)
  const edit = editor(w, id)
  const scene = clear(w, edit, z, span, campus, both)
  for (const o of [...boxes, ...decor]) if (both || rightSide(o)) edit.add(o)
  for (const { i } of w.segmentsBetween(span[0] - 1, span[1] + 1)) {
    const s = edit.copy(i)!
    s.gR = campus || kind === 'park' ? 1 : 0
    if (both) s.gL = 1
  }
  const open = campus ? openSurroundings(w, edit, id, z, span) : null
  for (const [i, s] of edit.copies) w.segs[i - w.first] = s
  changed(w)
  return {
    id,
    name,
    kind,
    z,
    mid: Math.floor(z / C.SEG),
    z0: span[0],
    z1: span[1],
    sceneFrom: Math.min(scene[0], open?.[0] ?? scene[0]),
    sceneTo: Math.max(scene[1], open?.[1] ?? scene[1]),
    copies: edit.copies,
    orig: edit.orig,
  }
}

/** Whether the venue still stands: a turn or a later venue may have replaced its road. */
export const venueLive = (w: World, { mid, copies }: Venue): boolean =>
  w.segs[mid - w.first] !== undefined && w.segs[mid - w.first] === copies.get(mid)

/** Puts the old segments back, but for those that someone else has replaced since. */
export function venueUndo(w: World, { copies, orig }: Venue): void {
  for (const [i, s] of copies) if (w.segs[i - w.first] === s) w.segs[i - w.first] = orig.get(i)!
  changed(w)
}
