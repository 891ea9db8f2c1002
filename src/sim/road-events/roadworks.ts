import type { Sim } from '../sim'

/** m ahead of the player, and beside his middle */
const WARNS = { ahead: 140, beside: 1.8 }

export const roadworks = {
  /** Roadworks in the player's lane are announced, each once. */
  workTick(): void {
    for (const { kind, z, x } of this.world.obst) {
      if (kind !== 'work' || Math.abs(x - this.p.x) >= WARNS.beside) continue
      const ahead = z - this.frontZ()
      if (ahead <= 0 || ahead > WARNS.ahead || this.eventState.announced[z]) continue
      this.eventState.announced[z] = true
      this.emit('toast', '前方施工占道，请提前变道', 'info')
    }
  },
} satisfies ThisType<Sim>
