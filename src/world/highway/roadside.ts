// Beside the motorway: fields, far hills, a power line, noise walls with a village behind, rows of trees.
import { C } from '../constants'
import type { World } from '../world'

/** segments between two pylons */
const SPAN = 50

export const highwayRoadside = {
  /** Furnishes the `n` segments from `i0` on; the first `k0` stay nearly bare. */
  hwScene(i0: number, n: number, k0: number): void {
    const z = (k: number): number => (i0 + k) * C.SEG
    // The order of these four calls is part of the layout: they draw from the same stream `r`, so
    // swapping two of them moves what is drawn after.
    this.hwHills(z, n, k0)
    this.hwPylons(z, n, k0)
    this.hwNoiseWalls(z, n, k0)
    this.hwTreeRows(z, n, k0)
    for (let k = k0 + 40; k < n - 60; k += 80) this.at({ t: 'sign', u: C.HALF + 3.7, z: z(k) + 2, lim: 120 })
  },

  hwHills(z: (k: number) => number, n: number, k0: number): void {
    const draw = this.r
    for (let k = k0 + Math.floor(draw() * 20); k < n; k += 45 + Math.floor(draw() * 35)) {
      const side = draw() < 0.5 ? -1 : 1
      this.at({
        t: 'hill',
        z: z(k) + draw() * 5,
        u: side * (115 + draw() * 110),
        w: 45 + draw() * 80,
        h: 10 + draw() * 22,
        d: 35 + draw() * 45,
        k: draw(),
      })
    }
  },

  hwPylons(z: (k: number) => number, n: number, k0: number): void {
    const side = this.r() < 0.5 ? -1 : 1
    const u = side * (40 + this.r() * 15)
    for (let k = k0 + 8; k < n - 10; k += SPAN) {
      // `z2` is where the next pylon stands; it is null at the last one, by the same bound that
      // ends the loop.
      this.at({ t: 'pyl', z: z(k) + 2, u, z2: k + SPAN < n - 10 ? z(k + SPAN) + 2 : null })
    }
  },

  // Places one or two walls independently of each other, so two may overlap.
  hwNoiseWalls(z: (k: number) => number, n: number, k0: number): void {
    const draw = this.r
    const walls = draw() < 0.5 ? 2 : 1
    // The number of walls is drawn before this check, so a short stretch uses up one draw too.
    if (n - k0 <= 120) return
    for (let wall = 0; wall < walls; wall++) {
      // The start is at most segment n - 91 and a wall has 28 to 51 segments, so it ends at least
      // 40 segments before the stretch does.
      const a = k0 + 20 + Math.floor(draw() * (n - k0 - 110))
      const from = z(a)
      const to = z(a + 28 + Math.floor(draw() * 24))
      // Beyond the guard rail, or beyond the opposite carriageway.
      const isRight = draw() < 0.7
      const u0 = isRight ? C.HALF + 3.75 : 21.5
      const side = isRight ? 1 : -1
      this.box('nb', side, from, to, u0, 0.25, 3.2, 1)
      // A house is less than 12 m long, so one that begins before `to - 12` still ends behind the
      // wall.
      for (let hz = from + 6; hz < to - 12; ) {
        const end = hz + 7 + draw() * 5
        const near = u0 + 8 + draw() * 20
        const house = this.box('house', side, hz, end, near, 7 + draw() * 4, 5.5 + Math.floor(draw() * 3) * 2.8, 1)
        house.col = Math.floor(draw() * 4)
        hz = end + 4 + draw() * 12
      }
    }
  },

  hwTreeRows(z: (k: number) => number, n: number, k0: number): void {
    const draw = this.r
    // Rows begin at least 55 segments apart and are at most 25 long, so they never run into each
    // other.
    for (let k = k0 + Math.floor(draw() * 30); k < n - 12; k += 55 + Math.floor(draw() * 60)) {
      const side = draw() < 0.55 ? 1 : -1
      const u = (side > 0 ? C.HALF + 6 : 24) + draw() * 3
      const length = (10 + Math.floor(draw() * 16)) * C.SEG
      for (let at = 0; at < length; at += 8) this.tree(side, z(k) + at, u, true, 0)
    }
  },
} satisfies ThisType<World>
