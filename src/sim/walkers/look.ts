// What tells one passer-by from another.
import { between, pick, type Random } from '../../core/random'

const SHIRTS = '#3f6f9e #b5473f #d8d2c4 #4f6b52 #2d3138 #c99b3c #7b5b8c #8aa9b8 #a8664a #e3e0d8'.split(' ')
const PANTS = '#2f3640 #3b4a63 #5b5148 #22262c #6f6a60 #46505a'.split(' ')

export interface WalkerLook {
  /** 1 with long hair */
  body: 0 | 1
  shirt: string
  pants: string
  /** factors on the brightness of skin and hair, and on the size */
  tint: number
  scale: number
}

export const drawLook = (R: Random): WalkerLook => ({
  body: R() < 0.45 ? 1 : 0,
  shirt: pick(R, SHIRTS),
  pants: pick(R, PANTS),
  tint: between(R, [0.9, 1.04]),
  scale: between(R, [0.92, 1.05]),
})
