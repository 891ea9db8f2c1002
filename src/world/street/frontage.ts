// What the frontage and the back row of a cell are made of. Every number comes from the scenery's stream in the order in
// which it is written here: first a box's measures, then its seed, then its details.
import { C } from '../constants'
import { ALLEYS, MALLS, SHOPS } from '../names'
import type { BoxObject, RoadsideKinds, Side } from '../roadside-objects'
import type { World } from '../world'
import { ROW } from './placing'
import {
  B_CRANE,
  B_MID,
  B_NONE,
  B_TOWER,
  B_TREES,
  F_ALLEY,
  F_GAS,
  F_MALLA,
  F_MALLB,
  F_OFFICE,
  F_OLD,
  F_PARK,
  F_RESI,
  F_SHOP,
  F_SITE,
} from './tiles'

/** The far edge of the sidewalk: here the frontage begins. */
const E = C.HALF + C.WALK

/** Floors are 3.2 m high in shop buildings, 3.3 m in old houses and 3 m in residential blocks. */
export const frontage = {
  /** `zEnd` is the end of a mall's second cell. Returns where the back row may begin. */
  front(side: Side, z0: number, z1: number, zEnd: number, F: number): number {
    switch (F) {
      case F_SHOP:
        return this.shopBuilding(side, z0, z1)
      case F_OLD:
      // Both tiles share one builder; the flag only decides whether a gap stays free between the
      // two houses.
      case F_ALLEY:
        return this.oldHouses(side, z0, z1, F === F_ALLEY)
      case F_RESI:
        return this.residentialBlock(side, z0, z1)
      case F_OFFICE:
        return this.officeTower(side, z0, z1)
      case F_MALLA:
        return this.mall(side, z0, zEnd)
      // The first half has already built the mall across both cells, so this one places nothing,
      // takes no number from the stream and returns a fixed depth.
      case F_MALLB:
        return E + 40
      case F_PARK:
        return this.park(side, z0, z1)
      case F_GAS:
        return this.gasStation(side, z0, z1)
      case F_SITE:
        return this.buildingSite(side, z0, z1)
    }
    throw new Error(`no frontage tile ${F}`)
  },

  shopBuilding(side: Side, z0: number, z1: number): number {
    const u = this.r
    // The measures are drawn into constants first, because one draw more, fewer or in another
    // place changes everything generated after it.
    const from = z0 + 1.2 * u()
    const to = z1 - 1.6 * u()
    const near = E + 0.6 * u()
    const depth = 12 + 6 * u()
    // 3 to 6 floors, which with the 4.2 m ground floor and the 0.8 m on top make 14.6 to 24.2 m.
    const floors = 3 + Math.floor(4 * u())
    const b = this.box('shop', side, from, to, near, depth, 4.2 + 3.2 * floors + 0.8, ROW.front)
    b.col = Math.floor(8 * u())
    b.shop = Math.floor(SHOPS.length * u())
    b.sc = Math.floor(6 * u())
    // A miss skips the three draws inside, so the numbers used per building vary, but the same
    // stream still gives the same street.
    if (u() < 0.7) {
      // Keeps the sign at least 1.5 m from both ends of the box.
      const z = b.z0 + 1.5 + u() * (b.z1 - b.z0 - 3)
      const text = SHOPS[Math.floor(SHOPS.length * u())]
      this.at({ t: 'blade', side, z, u0: b.u0, text, sc: Math.floor(6 * u()) })
    }
    return b.u0 + b.d
  },

  oldHouses(side: Side, z0: number, z1: number, alley: boolean): number {
    const u = this.r
    // In a cell of 15 m, an alley leaves (15 - 4) / 2 = 5.5 m for each house; without one, each
    // gets 7.5 m and they meet in the middle.
    const half = (z1 - z0 - (alley ? 4 : 0)) / 2
    for (const [from, to] of [
      [z0, z0 + half],
      [z1 - half, z1],
    ] as const) {
      const floors = u() < 0.45 ? 3 : 2
      const near = u() < 0.3 ? E + 0.5 : E
      const b = this.box('old', side, from, to, near, 10 + 3 * u(), 3.3 * floors + 0.5, ROW.front)
      // Old houses use colour indices 8 to 10; shop buildings and homes draw from 0 to 7, offices
      // from 11 to 14.
      b.col = 8 + Math.floor(3 * u())
      b.lan = u() < 0.5
      if (u() < 0.6) {
        b.shop = Math.floor(SHOPS.length * u())
        b.sc = Math.floor(6 * u())
      }
      this.hide(b)
    }
    if (alley) {
      const text = `${ALLEYS[Math.floor(ALLEYS.length * u())]}巷`
      this.at({ t: 'blade', side, z: z0 + half + 0.3, u0: E, text, sc: -1 })
    }
    // Fixed, as the two houses differ in depth. A house can be asked to reach almost E + 13.5, and
    // the back row keeps at least 3 m more.
    return E + 13
  },

  residentialBlock(side: Side, z0: number, z1: number): number {
    const u = this.r
    const floors = 7 + Math.floor(11 * u())
    // Decided before the box is made, because its height depends on the ground floor: 7 floors
    // without shops give 1.2 + 21 + 1.2 = 23.4 m.
    const shops = u() < 0.4
    const ground = shops ? 4.2 : 1.2
    const from = z0 + 0.5 + 1.5 * u()
    const to = z1 - 0.5 - 1.5 * u()
    const near = E + 2.5 + 2.5 * u()
    const b = this.box('resi', side, from, to, near, 13 + 5 * u(), ground + 3 * floors + 1.2, ROW.front)
    b.col = Math.floor(8 * u())
    b.gf = ground
    if (shops) {
      b.shop = Math.floor(SHOPS.length * u())
      b.sc = Math.floor(6 * u())
    } else {
      // Only a block without shops is fenced off. The rail runs the full length of the cell, while
      // the house itself stands back from both ends.
      this.box('rail', side, z0, z1, E + 0.4, 0.12, 1.7, ROW.walk)
    }
    b.roof = u() < 0.5
    return b.u0 + b.d
  },

  officeTower(side: Side, z0: number, z1: number): number {
    const u = this.r
    const depth = 18 + 4 * u()
    const podium = this.box('podium', side, z0 + 0.5, z1 - 0.5, E + 3, depth, 8 + 4 * u(), ROW.front)
    podium.col = 11 + Math.floor(4 * u())
    podium.sc = Math.floor(6 * u())
    // The tower's face lies 3 to 6 m behind that of the podium, and its ends are 1.5 m further in.
    const near = E + 6 + 3 * u()
    const towerDepth = 14 + 4 * u()
    const tower = this.box('office', side, z0 + 2, z1 - 2, near, towerDepth, 45 + 65 * u(), ROW.front)
    tower.col = 11 + Math.floor(4 * u())
    tower.crown = u() < 0.6
    return podium.u0 + podium.d
  },

  mall(side: Side, z0: number, zEnd: number): number {
    const u = this.r
    const depth = 30 + 10 * u()
    const b = this.box('mall', side, z0 + 1, zEnd - 1, E + 4, depth, 20 + 6 * u(), ROW.front)
    b.col = u() < 0.5 ? 2 : 5
    b.sc = Math.floor(6 * u())
    b.name = MALLS[Math.floor(MALLS.length * u())]
    return b.u0 + b.d
  },

  park(side: Side, z0: number, z1: number): number {
    const u = this.r
    this.ground(side, z0, z1, 1)
    // Drawn once, before the loop: 3 to 5 trees.
    const trees = 3 + Math.floor(3 * u())
    for (let i = 0; i < trees; i++) {
      const z = z0 + 1 + u() * (z1 - z0 - 2)
      this.tree(side, z, E + 3 + 18 * u(), true, ROW.front)
    }
    // `at` takes a signed lateral position, unlike `box` and `tree`, which get the side and a
    // distance. Trees that land too close are pushed outward later by `declutter`.
    if (u() < 0.3) this.at({ t: 'pav', side, z: (z0 + z1) / 2, u: side * (E + 9) })
    return E + 24
  },

  gasStation(side: Side, z0: number, z1: number): number {
    this.ground(side, z0, z1, 3)
    const canopy = this.box('canopy', side, z0 + 2, z1 - 2, E + 3.5, 9, 5.6, ROW.front)
    // The box's top is at 5.6 m, so an underside at 4.8 m leaves a roof 0.8 m thick with room to
    // drive below.
    canopy.h0 = 4.8
    canopy.sc = Math.floor(6 * this.r())
    const z = (z0 + z1) / 2
    // Both pumps stand 2.3 m inside the canopy, which reaches from E + 3.5 to E + 12.5.
    const near = this.at<RoadsideKinds['pump']>({ t: 'pump', side, z, u: side * (E + 5.8) })
    const far = this.at<RoadsideKinds['pump']>({ t: 'pump', side, z, u: side * (E + 10.2) })
    const mart = this.box('mart', side, z0 + 2.5, z1 - 2.5, E + 15, 8, 4.4, ROW.front)
    mart.col = 2
    // Taken from the box's seed rather than from the stream, so it shifts no later draw.
    mart.sc = mart.seed % 6
    const sign = this.at<RoadsideKinds['gsign']>({ t: 'gsign', side, z: z0 + 1.2, u: side * (E + 1.2) })
    if (this.energyVersion === 1 && side > 0) {
      const station = this.station(z, side)
      // The sign carries the record, and `stationOf` finds the station through it.
      sign.station = station
      // A combo station gets a pump near the road and a charger behind it; pure fuel or charge
      // stations get two of the same.
      near.kind = station.kind === 'charge' ? 'charger' : 'pump'
      far.kind = station.kind === 'fuel' ? 'pump' : 'charger'
    }
    return E + 23
  },

  buildingSite(side: Side, z0: number, z1: number): number {
    const u = this.r
    // The height is drawn only if the frame is built. The fence below stands in either case, so a
    // site can be an empty plot.
    if (u() < 0.6) this.box('frame', side, z0 + 1.5, z1 - 1.5, E + 6, 14, 12 + 33 * u(), ROW.front).col = 1
    this.box('fence', side, z0, z1, E + 0.3, 0.15, 2.6, ROW.front)
    return E + 22
  },

  /** The row behind the frontage, which ends at `out`. */
  back(side: Side, z0: number, z1: number, out: number, B: number): void {
    const u = this.r
    // Drawn before the tile is looked at, so an empty back row uses up this number too.
    const near = out + 3 + 6 * u()
    // Only district 3 draws here. Together with the 0.7 below, towers are offices in 70% of the
    // cases in district 2, 35% in district 3 and never elsewhere.
    const business = this.dist === 2 || (this.dist === 3 && u() < 0.5)
    if (B === B_TOWER) {
      const office = business && u() < 0.7
      const b = office ? this.backOffice(side, z0, z1, near) : this.backHomes(side, z0, z1, near, true)
      b.back = true
    } else if (B === B_MID) {
      this.backHomes(side, z0, z1, near, false).back = true
    } else if (B === B_TREES) {
      for (let i = 0; i < 3; i++) {
        const z = z0 + 2 + u() * (z1 - z0 - 4)
        this.tree(side, z, near + 8 * u(), true, ROW.back)
      }
    } else if (B === B_CRANE) {
      const h = 55 + 25 * u()
      this.at({ t: 'crane', side, z: (z0 + z1) / 2, u: side * (near + 4), h, jib: 32 + 12 * u() })
    } else if (B !== B_NONE) {
      // An empty tile passes through silently; an unknown one stops the generation, as in `front`.
      throw new Error(`no back-row tile ${B}`)
    }
  },

  backOffice(side: Side, z0: number, z1: number, near: number): BoxObject {
    const u = this.r
    const from = z0 + 2 * u()
    const to = z1 - 2 * u()
    const depth = 16 + 6 * u()
    const b = this.box('office', side, from, to, near, depth, 50 + 70 * u(), ROW.back)
    b.col = 11 + Math.floor(4 * u())
    b.crown = u() < 0.5
    return b
  },

  backHomes(side: Side, z0: number, z1: number, near: number, tower: boolean): BoxObject {
    const u = this.r
    const from = z0 + 2 * u()
    const to = z1 - 2 * u()
    const depth = tower ? 16 + 5 * u() : 14 + 6 * u()
    // Towers have 16 to 31 floors and are 50.7 to 95.7 m high, the others 5 to 9 floors and 17.4
    // to 29.4 m.
    const floors = tower ? 16 + Math.floor(16 * u()) : 5 + Math.floor(5 * u())
    const b = this.box('resi', side, from, to, near, depth, 1.2 + 3 * floors + (tower ? 1.5 : 1.2), ROW.back)
    b.col = Math.floor(8 * u())
    b.gf = 1.2
    if (tower) b.roof = u() < 0.6
    return b
  },
} satisfies ThisType<World>
