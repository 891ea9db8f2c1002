// What stands and who waits on the sidewalk in front of a cell. Draws come from the scenery's stream in this order.

import { C } from '../constants'
import type { Side } from '../roadside-objects'
import type { World } from '../world'
import { ROW } from './placing'
import { F_MALLA, F_MALLB, F_OLD, F_RESI, F_SHOP, S_BIKE, S_BUS, S_HEDGE, S_KIOSK, S_PLAIN, S_TREE } from './tiles'

const H = C.HALF

/** Frontages with a door at which somebody may stand. */
const DOORS: readonly number[] = [F_SHOP, F_OLD, F_MALLA, F_MALLB, F_RESI]

export const sidewalk = {
  // How many numbers are drawn depends on `S` and `F`, so one more or one fewer draw here shifts
  // whatever the stream feeds afterwards.
  walk(side: Side, z0: number, z1: number, S: number, F: number): void {
    const u = this.r
    const D = z1 - z0
    const tree = (z: number): void => this.tree(side, z, H + 1.7, false, ROW.pit)
    switch (S) {
      case S_TREE:
        tree(z0 + 0.25 * D)
        tree(z0 + 0.75 * D)
        break
      case S_BUS:
        this.busShelter(side, z0)
        tree(z0 + D - 1.5)
        break
      case S_BIKE:
        // The properties are evaluated in order, so the length is drawn before `col`. The bikes
        // end 8 to 12 m into the cell, short of the tree, which stands at 13.5 m when the cell is
        // 15 m long.
        this.at({
          t: 'bikes',
          side,
          z: z0 + 3,
          z1: z0 + 3 + 5 + 4 * u(),
          u: side * (H + C.WALK - 1),
          col: Math.floor(3 * u()),
        })
        tree(z0 + D - 1.5)
        break
      case S_KIOSK:
        this.box('kiosk', side, z0 + 6, z0 + 9, H + 2.3, 1.8, 2.7, ROW.walk)
        tree(z0 + 2)
        tree(z0 + D - 2)
        break
      case S_PLAIN:
        if (u() < 0.5) tree(z0 + 0.5 * D)
        break
      case S_HEDGE:
        this.box('hedge', side, z0, z1, H + C.WALK - 1.1, 0.9, 0.9, ROW.walk)
        tree(z0 + 0.25 * D)
        tree(z0 + 0.75 * D)
        break
    }
    // The test stops early: at a bus stop, or without a door, nothing is drawn.
    if (S !== S_BUS && DOORS.includes(F) && u() < 0.3) {
      // Stays 2 m from both ends, so 2 to 13 m into a 15 m cell.
      const z = z0 + 2 + u() * (D - 4)
      const away = H + 2.4 + 1.6 * u()
      this.ped(side, z, away, u() < 0.4 ? 1 : 0)
    }
  },

  // One to three people wait. The bound is at least 1, so the first person is certain, and at most
  // 3, so there is no fourth.
  busShelter(side: Side, z0: number): void {
    const u = this.r
    // `box` draws its seed before `sc` is drawn.
    this.box('shelter', side, z0 + 4, z0 + 11, H + 2.6, 1.5, 2.6, ROW.walk).sc = Math.floor(6 * u())
    this.at({ t: 'bstop', side, z: z0 + 3, u: side * (H + 1.9) })
    // The bound is drawn anew before each person.
    for (let n = 0; n < 1 + Math.floor(3 * u()); n++) {
      const z = z0 + 4.5 + 6 * u()
      const away = H + 1.5 + 0.8 * u()
      this.ped(side, z, away, u() < 0.5 ? 1 : 0)
    }
  },
} satisfies ThisType<World>
