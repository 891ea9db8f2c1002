// Passengers at a bus stop: three people, each standing and in four steps of a walk to the right.
import { at, ball, disc, inside, line, lit, oval, path, rect } from './brush'

/** Degrees from the vertical, forward positive: thigh and shin of the near and the far leg, swing of the near arm. */
interface Pose {
  near: [thigh: number, shin: number]
  far: [thigh: number, shin: number]
  arm: number
}

const STAND: Pose = { near: [2, 0], far: [-4, -4], arm: 4 }
const WALK: Pose[] = [
  { near: [26, 16], far: [-16, -38], arm: -24 },
  { near: [2, -4], far: [20, -44], arm: -4 },
  { near: [-16, -38], far: [26, 16], arm: 26 },
  { near: [20, -44], far: [2, -4], arm: 6 },
]

interface Look {
  /** how far the steps and arms swing, 0 to 1 */
  stride: number
  /** degrees the back leans forward */
  lean: number
  /** lit and shaded colours */
  coat: [string, string]
  trousers: [string, string]
  shoes: string
  skin: [string, string]
  /** drawn around the head's centre (0, 0), radius 33, looking to the right */
  hair: string
  /** drawn in the torso's place, feet at y 0: behind and before the body */
  behind?: string
  before?: string
  /** what the near hand holds, drawn from the hand */
  held?: string
}

const HIP = 138
const THIGH = 66
const SHIN = 62
const turn = (degrees: number): [dx: number, dy: number] => {
  const a = (degrees * Math.PI) / 180
  return [Math.sin(a), Math.cos(a)]
}

/** Knee and ankle as seen from the hip. */
const joints = ([thigh, shin]: [number, number], stride: number): [number, number, number, number] => {
  const [tx, ty] = turn(thigh * stride)
  const [sx, sy] = turn(shin * stride)
  return [tx * THIGH, ty * THIGH, tx * THIGH + sx * SHIN, ty * THIGH + sy * SHIN]
}

function person(look: Look, pose: Pose): string {
  const near = joints(pose.near, look.stride)
  const far = joints(pose.far, look.stride)
  // The lower foot stands on the ground, so the body sinks as the legs spread.
  const hip = -Math.max(near[3], far[3]) - 12
  const leg = ([kx, ky, ax, ay]: typeof near, colour: string): string =>
    line(`M0 ${hip}L${kx} ${hip + ky}L${ax} ${hip + ay - 9}`, colour, 28) +
    at(ax, hip + ay, path('M-13-6h20c12 1 21 7 21 15 0 2-1 3-3 3h-36c-3 0-4-1-4-4z', look.shoes))
  const hand = turn(pose.arm * look.stride)
  const elbow = turn(pose.arm * look.stride - 10)
  const arm = (k: number, colour: string): string => {
    const [ex, ey] = [elbow[0] * 50 * k, -234 + elbow[1] * 50]
    const [hx, hy] = [ex + (hand[0] * 42 + 8) * k, ey + hand[1] * 40]
    return (
      disc(hx + 2, hy + 8, 10.5, look.skin[1]) +
      line(`M0-234L${ex} ${ey}L${hx} ${hy}`, colour, 23) +
      (k > 0 ? at(hx + 2, hy + 8, look.held ?? '') : '')
    )
  }
  const torso = 'M-34-216c0-22 12-34 32-34 22 0 34 13 35 35l3 80c0 6-3 9-9 9h-56c-6 0-9-3-8.5-9z'
  const drop = hip + HIP
  return (
    at(0, drop, `<g transform="rotate(${look.lean} 0 -140)">${look.behind ?? ''}${arm(-1, look.coat[1])}</g>`) +
    leg(far, look.trousers[1]) +
    leg(near, look.trousers[0]) +
    at(
      0,
      drop,
      `<g transform="rotate(${look.lean} 0 -140)">${
        rect(-9, -266, 20, 26, 8, look.skin[1]) +
        path(torso, lit(...look.coat)) +
        inside(torso, line('M-22-210v60', '#fff', 7, { opacity: 0.22 })) +
        (look.before ?? '') +
        at(
          5,
          -288,
          disc(0, 0, 33, ball(...look.skin)) +
            path('M29-6c7 3 9 8 4 12l-7 2z', lit(...look.skin)) +
            disc(17, -2, 3.6, '#3a2620') +
            line('M15 15c5 3 9 2 12-1', '#a8573f', 3) +
            oval(10, 10, 6, 4, '#ff8f78', { opacity: 0.4 }) +
            look.hair,
        ) +
        arm(1, look.coat[0])
      }</g>`,
    )
  )
}

const ELDER: Look = {
  stride: 0.6,
  lean: 7,
  coat: ['#b98a5e', '#7d5536'],
  trousers: ['#6a7180', '#4a505e'],
  shoes: '#3b3030',
  skin: ['#ffdcbd', '#e3a47c'],
  hair:
    path('M-2-35c18-2 30 5 32 16l8 3c2 1 2 3-1 3-24 1-46 0-66-3-5-13 8-18 27-19z', lit('#8b98a8', '#5a6677')) +
    path('M-29-14c-6 10-6 22 1 32 8 1 13-5 13-13 0-9-2-14 1-18z', '#eceaea') +
    disc(-9, 5, 7, '#e3a47c') +
    line('M-6-2h16', '#5b4a40', 2.4) +
    '<circle cx="18" cy="-1" r="8.5" fill="none" stroke="#5b4a40" stroke-width="2.4"/>',
  before:
    path('M12-248c8 10 14 20 16 34l3 88h-12z', '#f6ecd8') +
    disc(17, -190, 3, '#5a3a22') +
    disc(18.5, -164, 3, '#5a3a22'),
  held: line('M2 0 14 126', '#6d4023', 7) + line('M-8-3c2-8 12-8 14 2', '#8a5430', 7),
}

const ADULT: Look = {
  stride: 1,
  lean: 2,
  coat: ['#ff8f6b', '#c84a3a'],
  trousers: ['#3f5f86', '#2b4364'],
  shoes: '#f3ece0',
  skin: ['#ffe0c4', '#eeb088'],
  hair: path(
    'M24-24C16-40-8-44-24-30c-14 12-16 34-10 56 2 8 16 8 20 2-3-12-3-22 2-30 12-2 24-8 31-16 4 4 8 8 11 9 0-6-2-11-6-15z',
    lit('#6b4434', '#35201a'),
  ),
  before: path('M8-250c8 3 14 8 18 15l-10 8z', '#fff3e2'),
  behind: '',
  held:
    line('M0 0v14', '#7a5a34', 5) +
    rect(-22, 12, 44, 36, 7, lit('#ffe0a0', '#cf9440')) +
    line('M-14 20h12', '#fff', 4, { opacity: 0.6 }),
}

const STUDENT: Look = {
  stride: 1,
  lean: 3,
  coat: ['#ffffff', '#cfd9e6'],
  trousers: ['#3c6fc0', '#284f92'],
  shoes: '#ffffff',
  skin: ['#ffe3ca', '#f0b48e'],
  hair:
    path('M-26-14c-16-6-30 4-32 22 0 10 4 18 10 22 2-14 10-22 24-24z', lit('#4a3a3a', '#231a1d')) +
    path(
      'M26-20C20-38-4-44-20-34c-14 8-18 24-14 42 6 6 14 4 18-4 2-6 2-10 6-14 14-1 26-6 34-14z',
      lit('#4a3a3a', '#231a1d'),
    ) +
    disc(-29, -8, 6, '#ff8f6b'),
  behind: rect(-66, -244, 50, 78, 20, lit('#ffd06a', '#e08a2a')) + rect(-62, -204, 24, 32, 8, '#c9741f'),
  before:
    path('M-33-216h66l1 26h-67z', '#3c6fc0') +
    path('M-33-190h67v6h-67z', '#ff8f6b') +
    line('M-14-248c-8 14-10 34-8 56', '#d9852a', 8),
}

const CELL = 362
/** The point of a cell on which the person stands. */
const FEET = [180.6, 348] as const

export const passengers = (): string =>
  [ELDER, ADULT, STUDENT]
    .flatMap((look, row) =>
      [STAND, ...WALK].map((pose, step) => at(step * CELL + FEET[0], row * CELL + FEET[1], person(look, pose))),
    )
    .join('')
