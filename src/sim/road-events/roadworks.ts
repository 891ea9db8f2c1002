import type { EventRoom } from './state'

/** m ahead of the player, and beside his middle */
const WARNS = { ahead: 140, beside: 1.8 }

export const roadworks = {
  /** Roadworks in the player's lane are announced, each once. */
  workTick(): void {
    const { obst } = this.world
    const { announced } = this.eventState
    for (let i = 0; i < obst.length; i++) {
      const o = obst[i]
      if (o.kind !== 'work' || Math.abs(o.x - this.p.x) >= WARNS.beside) continue
      const ahead = o.z - this.frontZ()
      if (ahead <= 0 || ahead > WARNS.ahead || announced.has(o.z)) continue
      announced.add(o.z)
      this.emit('toast', '前方施工占道，请提前变道', 'info')
    }
  },
} satisfies EventRoom
