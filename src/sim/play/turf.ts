// Every street has a record of style moves made in one visit. Who beats it calls the street his own.
import type { PlayRoom } from './state'

/** yuan for coming back to one's own street */
const DIVIDEND = 10

/** What somebody else has done on a street, 5 to 8. */
export function npcRecord(name: string): number {
  let hash = 0
  for (let i = 0; i < name.length; i++) hash = (hash * 31 + name.charCodeAt(i)) | 0
  return 5 + (Math.abs(hash) % 4)
}

export const turf = {
  turfName(): string {
    return this.world.road
  },

  /** The player's record on a street, if it is his. */
  turfRecord(name: string): number | undefined {
    return this.career.roads?.[name] as number | undefined
  },

  onTurf(): boolean {
    return this.turfRecord(this.turfName()) !== undefined
  },

  /** A visit to a street begins. */
  enterRoad(name: string): void {
    this.playState.road = name
    this.playState.roadMoves = 0
  },

  /** Notices a new street, and tells what it takes to own it. */
  roadTick(): void {
    const name = this.turfName()
    if (name === this.playState.road) return
    // Until a hub's fork is decided, the world is laid along the ramp and has the other motorway's name.
    if (this.world.gores.some(fork => fork.hub && !fork.dir)) return
    this.enterRoad(name)
    if (this.demo || !name) return
    if (this.onTurf()) {
      this.addBonus('turf', DIVIDEND)
      this.emit('toast', `欢迎回到你的地盘：${name} · 地盘红利 +¥${DIVIDEND}`, 'good')
      this.emit('coins', DIVIDEND)
    } else {
      this.emit('toast', `进入${name}，路王纪录 ${npcRecord(name)} 连，破了它这条路就是你的`, 'info')
    }
  },

  /** Counts a style move on this street. */
  roadStyle(): void {
    const { career, playState: play } = this
    const { road } = play
    const own = this.turfRecord(road)
    play.roadMoves++
    if (play.roadMoves !== (own ?? npcRecord(road)) + 1) return
    career.roads ??= {}
    career.roads[road] = play.roadMoves
    if (own !== undefined) {
      this.emit('toast', `${road}新纪录 ${play.roadMoves} 连`, 'good')
      return
    }
    this.count('turf')
    this.emit('turf', road)
    this.emit('toast', `称霸${road}！这条路现在是你的地盘`, 'good')
    this.emit('sfx', 'coin')
  },
} satisfies PlayRoom
