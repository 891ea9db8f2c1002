// Who stands and walks where at the door of a bus. The picture is 320 wide, the door's middle at 160.
import { clamp } from '../../../core/math'

export interface PassengerFlow {
  phase: 'closed' | 'doorsOpening' | 'alighting' | 'boarding' | 'seating' | 'readyToClose' | 'doorsClosing'
  /** who rides this route: "elder", "student" … */
  profile: string
  alightTotal: number
  boardTotal: number
  /** passengers through the door, with the part of the one who is in it */
  alightCursor: number
  boardCursor: number
  /** 0 shut to 1 open, while the doors move */
  openFraction?: number
}

export interface PlatformPerson {
  id: string
  kind: 'board' | 'alight'
  x: number
  y: number
  scale: number
  /** 0 stands, 1 to 4 walk */
  pose: number
  /** 0 elderly, 1 adult, 2 student */
  row: number
}

export interface PlatformScene {
  exiting: boolean
  total: number
  processed: number
  /** of the doors, 0 to 1 */
  open: number
  people: PlatformPerson[]
  /** waiting behind those who are seen */
  more: number
}

const GROUND = 54
/** where the first in the queue stands, and how far they stand apart */
const FIRST = 137
const APART = 56
const MOST_SEEN = 3
/** from the door out of the picture, and where one stands who doesn't move */
const DOOR = 160
const WAY_OUT = 180
const OUTSIDE = 174

const OVER: PassengerFlow['phase'][] = ['seating', 'readyToClose', 'doorsClosing', 'closed']
const LOOKS: Record<string, number> = { elder: 0, student: 2 }

const finite = (n: number | undefined): number => (Number.isFinite(n) ? n! : 0)
const count = (n: number): number => Math.max(0, Math.floor(finite(n)))
/** The walk changes every eighth of a passenger. */
const step = (cursor: number): number => 1 + (Math.floor(8 * cursor) % 4)

export function passengerFlowScene(flow: PassengerFlow, reducedMotion = false): PlatformScene {
  const { phase, profile } = flow
  const exiting = phase === 'alighting'
  const [toBoard, toAlight] = [count(flow.boardTotal), count(flow.alightTotal)]
  const boarded = clamp(finite(flow.boardCursor), 0, toBoard)
  const alighted = clamp(finite(flow.alightCursor), 0, toAlight)
  const [aboard, out] = [Math.floor(boarded), Math.floor(alighted)]
  const isOver = OVER.includes(phase)
  const moves = !reducedMotion
  const walks = phase === 'boarding' && moves

  const person = (kind: PlatformPerson['kind'], k: number, x: number, pose: number): PlatformPerson => ({
    id: `${kind}:${k}`,
    kind,
    x,
    y: GROUND,
    scale: 1,
    pose,
    row: LOOKS[profile] ?? k % 3,
  })
  const people: PlatformPerson[] = []
  for (let k = aboard; !isOver && k < Math.min(toBoard, aboard + MOST_SEEN); k++) {
    const ahead = (walks ? boarded : aboard) - k
    people.push(person('board', k, FIRST + APART * ahead, walks ? step(boarded + k / 4) : 0))
  }
  const queue = people.length
  if (exiting && out < toAlight) {
    const x = moves ? DOOR + WAY_OUT * (alighted - out) : OUTSIDE
    people.push(person('alight', out, x, moves ? step(alighted) : 0))
  }
  return {
    exiting,
    total: exiting ? toAlight : toBoard,
    processed: exiting ? out : aboard,
    open: moves ? openness(flow) : Math.round(openness(flow)),
    people,
    more: isOver ? 0 : Math.max(0, toBoard - aboard - queue),
  }
}

function openness({ phase, openFraction }: PassengerFlow): number {
  if (phase === 'closed') return 0
  return phase === 'doorsOpening' || phase === 'doorsClosing' ? clamp(finite(openFraction), 0, 1) : 1
}
