// Signs that announce what comes on a road between cities. They count four metres for each that is driven.
import { type CityId, cityName } from '../../../atlas/cities'
import { C } from '../../../world/constants'
import type { RoadsideKinds } from '../../../world/roadside-objects'
import type { World } from '../../../world/world'
import { penZ } from '../dispatch'
import type { Stretch } from '../traversal'
import { POST_U } from './cross-section'
import type { MainEvent } from './main-events'
import { gantryClear } from './overpasses'

/** m before the thing, and what the sign says */
const GANTRIES = [
  [500, '2 km'],
  [250, '1 km'],
  [125, '500 m'],
] as const
export const NOTICES = [
  [750, '3 km'],
  [250, '1 km'],
] as const

const HUB = '前方枢纽'
const EVENTS: Record<MainEvent['ph'], [label: string, limit?: number]> = {
  sa: ['前方服务区'],
  gate1: ['前方收费站', 20],
  hub: [HUB, 60],
  cont: [HUB],
}

/** m: a tighter bend is announced, with the speed at which it pushes 2.5 m/s² sideways */
const SHARP = 650
const SIDEWAYS = 2.5

type Notice = RoadsideKinds['hsign' | 'sign' | 'gantry' | 'energy-ahead']

/**
 * Puts up a sign of something at the pen, on road that was laid before. Not before a junction or an interchange, where
 * the driver may still go elsewhere; and not twice, when the road behind a fork is laid anew.
 */
export function announce(w: World, notice: Notice): void {
  const { z, t } = notice
  if (w.inters.some(it => it.zEnd > z) || w.gores.some(g => g.hub && g.dir !== 'S' && g.z > z)) return
  if (!w.segAt(z)?.sp.some(o => o.t === t && o.z === z)) w.at(notice)
}

/** Three gantries before the pen. */
export function advanceGantries(w: World, texts: Pick<RoadsideKinds['gantry'], 'kind' | 'b' | 'sub'>): void {
  if (w.lite) return
  for (const [before, a] of GANTRIES) announce(w, { t: 'gantry', z: gantryClear(w, penZ(w) - before), a, ...texts })
}

export const welcomeText = (city: CityId): string => `欢迎来到${cityName(city)}`

export function welcomeSign(w: World, z: number, city: CityId): void {
  if (!w.lite) w.at({ t: 'hsign', u: POST_U.country, z, a: cityName(city), one: welcomeText(city) })
}

export const noticeText = (distance: string, limit?: number, isRamp?: boolean): string =>
  limit ? `${distance} · ${isRamp ? '匝道' : ''}限速 ${limit}` : distance

/** On a road trip the motorway has no limit: what needs slowing down is told early. */
function openNotice(w: World, z: number, label: string, limit?: number): void {
  if (!w.openRoad || w.lite) return
  for (const [before, distance] of NOTICES) {
    const b = noticeText(distance, limit, label === HUB)
    announce(w, { t: 'hsign', u: POST_U.main, z: z - before, a: label, b, dist: 1 })
  }
  if (limit && label !== HUB) announce(w, { t: 'sign', u: POST_U.limit, z: z - 230, lim: limit, plate: label })
}

export const announceEvent = (w: World, event: MainEvent['ph']): void => openNotice(w, penZ(w), ...EVENTS[event])

export function announceBends(w: World, { i0, n }: Stretch): void {
  if (!w.openRoad || w.lite) return
  const turn = (i: number): number => Math.abs(w.segs[i - w.first]?.dth ?? 0)
  const isSharp = (i: number): boolean => turn(i) > C.SEG / SHARP
  for (let i = i0; i < i0 + n; i++) {
    if (!isSharp(i) || isSharp(i - 1)) continue
    let most = 0
    for (let k = i; isSharp(k); k++) most = Math.max(most, turn(k))
    const kmh = Math.sqrt((SIDEWAYS * C.SEG) / most) * 3.6
    openNotice(w, i * C.SEG, '前方急弯', Math.min(120, Math.floor(kmh / 10) * 10))
  }
}
