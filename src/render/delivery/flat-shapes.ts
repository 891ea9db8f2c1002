import type { BufferGeometry } from 'three'
import { ring } from '../actors/people/head'
import { drawn, UP, type Vec3, WHITE } from '../geometry'

/** It lies on the ground; without an inner radius it is a disc. */
export const flatRing = (inner: number, outer: number, sides: number): BufferGeometry =>
  drawn(B => {
    const [within, around] = [inner, outer].map(r => ring(sides, (a): Vec3 => [Math.sin(a) * r, 0, Math.cos(a) * r]))
    for (let i = 0; i < sides; i++) {
      const k = (i + 1) % sides
      B.tri(within[i], around[i], around[k], UP, WHITE)
      if (inner) B.tri(within[i], around[k], within[k], UP, WHITE)
    }
  }, '')
