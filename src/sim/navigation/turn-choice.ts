// Small rules about turning that road, navigation and passengers share.
import { type Direction, type Intersection, isTurn } from '../../world/junction'
import type { NavigationRoom } from './state'

/** yuan */
const WRONG_WAY = 30
/** km/h: the assisted turn of a slower car is not felt */
const TURN_CALM_KMH = 70

export const turnChoice = {
  /** The way on from a junction without a road straight ahead, for a driver who has not chosen: the navigation's. */
  teeDir(it: Intersection): 'L' | 'R' {
    const next = this.nextTurn()
    const planned = next?.it === it ? next.dir : this.planDir(it)
    if (isTurn(planned) && !it[`no${planned}`]) return planned
    return it.noR ? 'L' : 'R'
  },

  /** The player entered a one-way street from its end. */
  wrongFine(it: Intersection, dir: Direction): void {
    if (this.demo) return
    this.shift.today.fines += WRONG_WAY
    this.count('wrongs')
    this.breakStreak()
    this.emit('toast', `逆行！${it.wrong?.[dir] ?? ''}是单行道，罚款 ¥${WRONG_WAY}`, 'bad')
    this.emit('flash')
    this.emit('sfx', 'fine')
  },

  /** Whether the car is being carried through a turn so calmly that a passenger doesn't mind. */
  assistTurnCalm(): boolean {
    const { p, body, turnState: turn } = this
    if (this.real() || body || Math.abs(p.v) * 3.6 >= TURN_CALM_KMH) return false
    return turn.line ? p.z >= turn.line.z0 - 2 : turn.isWanted || p.z < turn.calmZ
  },
} satisfies NavigationRoom
