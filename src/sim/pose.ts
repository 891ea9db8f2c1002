// Where the car stands: in road coordinates for the rules, in the world for everything that has a shape.
import { wrapAngle } from '../core/math'
import { emptyFrame, emptyProjection } from '../world/frames'
import type { World } from '../world/world'
import type { Sim } from './sim'
import type { Player, WorldPose } from './state'

export type RoadPose = Pick<Player, 'z' | 'x' | 'psi'>

export const emptyPose = (): WorldPose => ({ x: 0, y: 0, z: 0, th: 0 })

const scratch = emptyFrame()
const onRoad = emptyProjection()

/** The world pose of a place on a road. */
export function poseOn(world: World, { x, z, psi }: RoadPose, out = emptyPose()): WorldPose {
  const f = world.frame(z, scratch)
  out.x = f.x + f.rx * x
  out.y = f.y
  out.z = f.z + f.rz * x
  out.th = f.th + psi
  return out
}

export const pose = {
  playerPose(out?: WorldPose): WorldPose {
    return this.poseAt(this.p, out)
  },

  poseAt(at: RoadPose, out?: WorldPose): WorldPose {
    return poseOn(this.world, at, out)
  },

  /** The car's heading in the world. */
  worldHeading(): number {
    return this.world.frame(this.p.z, scratch).th + this.p.psi
  },

  /** Puts the car at a world pose. The road is searched near `guess`: after a move, give the position expected then. */
  setPlayerPose({ x, z, th }: Omit<WorldPose, 'y'>, guess?: number): void {
    this.world.project(x, z, guess ?? this.p.z, onRoad)
    this.p.z = onRoad.z
    this.p.x = onRoad.u
    this.p.psi = wrapAngle(th - onRoad.frame.th)
  },
} satisfies ThisType<Sim>
