// Where a signal's head hangs on its pole: the street draws the housing there, the renderer its lamps. Metres.

export const signalHead = {
  /** half the width of the housing, its lower and upper edge */
  hw: 1.8,
  y0: 4.9,
  y1: 6.1,
  /** of the lamps: height, radius, distance between them */
  ly: 5.5,
  r: 0.4,
  gap: 1.12,
  /** half the width of the countdown board */
  cw: 0.62,
} as const

export interface SignalLayout {
  /** end of the arm */
  armX: number
  /** centre of the head, always 1.4 m right of the road's centre line */
  headX: number
  /** centre of the countdown board */
  cdX: number
  /** board with the street's name */
  nameX0: number
  nameX1: number
}

/** Positions along the arm of a pole at `u`, counted from the pole; negative towards the road's centre. */
export function signalLayout(u: number): SignalLayout {
  const headX = 1.4 - u
  const nameX1 = headX - signalHead.hw - 0.15
  const nameX0 = nameX1 - 1.9
  return { armX: nameX0 - 0.1, headX, cdX: headX + signalHead.hw + 0.12 + signalHead.cw, nameX0, nameX1 }
}
