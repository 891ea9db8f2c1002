// Signs, signals, roadworks and the things of energy stations, right of a straight road.
import type { Intersection } from '../../../world/junction'
import type { RoadsideObject } from '../../../world/roadside-objects'
import { forecourt } from '../../../world/stations/forecourt'
import type { DriveInStation, EnergyStation, StationKind } from '../../../world/stations/station'

/**
 * Only the name is set, and the cast hides that: whatever else a drawing routine reads from this
 * junction is undefined.
 */
const it = { name: '长安街' } as Intersection

/**
 * The result of `forecourt` is spread last, so a field it shares with the ones above it wins. The
 * zone begins at `z` and is 9 m long: for z 30 it runs from 30 to 39.
 */
export const driveIn = (z: number, kind: StationKind, shared = false): DriveInStation => ({
  id: 'here',
  kind,
  venue: 'city',
  name: '顺路能源',
  z,
  zone: { z0: z, z1: z + 9, u0: 2, u1: 5 },
  side: 1,
  ...forecourt(z, kind, shared),
})

/**
 * Taking `layoutVersion` out leaves `atKerb` a station without that field, so the kerbside scene
 * has to cast it to `EnergyStation`.
 */
const { layoutVersion, ...atKerb } = driveIn(30, 'combo')
const layout = driveIn(60, 'combo', true)

/**
 * Each key is a scene of its own; `z` runs along the road and `u` across it. The roadworks'
 * `flatMap` yields six cones, two at each of 22, 27 and 32, which stand 1.35 m to either side of
 * the barriers' u 3.5.
 */
export const roadThings: Record<string, RoadsideObject[]> = {
  signs: [
    { t: 'guide', z: 50, u: 6.25, road: '长安街', cross: '人民路', crossL: '建设路', wL: true },
    { t: 'sign', z: 30, u: 6.15, plate: '学校区域' },
    { t: 'oneway', z: 24, u: 6.15 },
    { t: 'noentry', z: 18, u: 6.15 },
    { t: 'blade', z: 12, side: 1, u0: 9.75, text: '咖啡', sc: 4 },
    { t: 'blade', z: 8, side: 1, u0: 9.75, text: '咖啡', sc: 2, hz: 1 },
    { t: 'blade', z: 4, side: 1, u0: 9.75, text: '石榴巷', sc: -1 },
  ],
  signal: [{ t: 'light', z: 20, u: 6.05, it }],
  roadworks: [
    { t: 'wsign', z: 2, u: 6.15 },
    { t: 'wbar', z: 20, u: 3.5, dir: -1 },
    ...[22, 27, 32].flatMap((z): RoadsideObject[] => [
      { t: 'cone', z, u: 2.15 },
      { t: 'cone', z, u: 4.85 },
    ]),
    { t: 'wbar', z: 36, u: 3.5, dir: 0 },
    { t: 'wbar', z: 36, u: -7, dir: 1, opposite: true },
  ],
  forecourt: [
    { t: 'energy-city-ground', z: layout.bounds.z0, z0: layout.bounds.z0, z1: layout.bounds.z1, layout },
    { t: 'pump', z: 59, u: 15.9, side: 1 },
    { t: 'pump', z: 61, u: 15.9, side: 1, kind: 'charger' },
    { t: 'gsign', z: 59, u: 8.65, side: 1, station: layout },
  ],
  kerbside: [
    { t: 'energy-ahead', z: 4, u: 6.5, name: '顺路能源', distance: '500 m' },
    { t: 'gsign', z: 22, u: 10.95, side: 1, station: atKerb as EnergyStation },
    { t: 'gsign', z: 26, u: 10.95, side: 1 },
  ],
}
