// A route cut into the parts of roads that it drives: where along it a stop lies, and what energy the way there takes.
import type { MapPosition } from '../loaded'
import { network } from '../network/build'
import { ENTRY_SLACK } from './plan'
import { type AnyStop, servesSide, stopEntry, stopS } from './stops'
import { hubAt, hubNode, type Move, moveOf } from './trips'
import type { NavPosition, RoutePlan } from './types'

export interface Section {
  /** null on a ramp */
  edge: string | null
  fwd: boolean
  /** m along the drive's lane line, or along the ramp */
  c0: number
  c1: number
  len: number
}

/** What a metre of motorway takes, against one in town. */
const MOTORWAY_WEIGHT = { ev: 1.5, fuel: 1.2 }
type Profile = { kind: keyof typeof MOTORWAY_WEIGHT }

const section = (edge: string | null, fwd: boolean, c0: number, len: number): Section[] =>
  len > 0 ? [{ edge, fwd, c0, c1: c0 + len, len }] : []

/** So many m of a move, from a place on its ramp. */
function moveSections({ ramp, way, start }: Move, metres: number, onRampAt = 0): Section[] {
  const onRamp = Math.max(0, Math.min(metres, (ramp?.len ?? 0) - onRampAt))
  return [...section(null, true, onRampAt, onRamp), ...section(way.edge.id, way.fwd, start, metres - onRamp)]
}

const planSections = ({ steps, dest }: RoutePlan, from: number): Section[] =>
  steps.slice(from).flatMap(step => {
    const move = moveOf(step)
    return move ? moveSections(move, dest.kind === 'depot' && step === steps.at(-1) ? stopS(dest) : step.len) : []
  })

function skipped(all: Section[], metres: number): Section[] {
  let skip = metres
  return all.flatMap(({ edge, fwd, c0, len }) => {
    const cut = Math.min(skip, len)
    skip -= cut
    return section(edge, fwd, c0 + cut, len - cut)
  })
}

/** From the car to its next junction or split, and on along a plan from step `i`. */
export function sections(here: MapPosition, at: NavPosition, plan: RoutePlan | null = null, i = 0): Section[] {
  const { over = 0 } = at
  const first = plan?.direct ? plan.meters : at.d
  const planned = skipped(plan ? planSections(plan, i) : [], over)
  if (!here.hub) return [...section(here.edge, here.fwd, here.s, first - over), ...planned]
  if (at.node === hubNode(here.hub)) return planned
  return [...moveSections(hubAt(here.hub)!.ramp, first, here.s), ...planned]
}

const weightOf = ({ edge }: Section, profile: Profile): number =>
  edge === null || network().edge(edge)?.kind === 'corridor' ? MOTORWAY_WEIGHT[profile.kind] : 1

/** The length, with motorways counted longer. */
export const energyCost = (all: readonly Section[], profile: Profile): number =>
  all.reduce((sum, part) => sum + part.len * weightOf(part, profile), 0)

export const lengthOfSections = (all: readonly Section[]): number => all.reduce((sum, part) => sum + part.len, 0)

/**
 * The sections up to a stop, or null when they don't lead to it.
 * @param entered the car is past a service area's exit, and has taken it
 */
export function sectionsTo(all: readonly Section[], stop: AnyStop, entered = false): Section[] | null {
  const s = stopS(stop)
  const latest = entered ? s : Math.min(s, stopEntry(stop) + ENTRY_SLACK)
  const i = all.findIndex(part => servesSide(stop, part) && part.c0 <= latest && part.c1 >= s)
  return i < 0 ? null : [...all.slice(0, i), ...section(all[i].edge, all[i].fwd, all[i].c0, s - all[i].c0)]
}
