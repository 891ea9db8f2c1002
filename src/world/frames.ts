// From road coordinates (z along the centre line, u to the right) to the world plane and back. The world's X and Z lie
// on the ground, Y points up; heading 0 faces -Z and right turns are positive.
import { clamp } from '../core/math'
import type { Segment } from './segments'
import type { World } from './world'

/** A point of the centre line. */
export interface RoadFrame {
  x: number
  y: number
  z: number
  /** rad */
  th: number
  /** unit vector to the right: cos th, sin th */
  rx: number
  rz: number
}

/** Road coordinates of a world point. */
export interface Projection {
  z: number
  u: number
  frame: RoadFrame
}

/**
 * It is filled hundreds of times in a frame. A class, for the browser lays out all plain records alike that begin alike:
 * where one of them has no number in `x`, every number that is written there is garbage in all.
 */
class FilledFrame implements RoadFrame {
  x = 0
  y = 0
  z = 0
  th = 0
  rx = 1
  rz = 0
}

export const emptyFrame = (): RoadFrame => new FilledFrame()
export const emptyProjection = (): Projection => ({ z: 0, u: 0, frame: emptyFrame() })

/** Fills `o` with the centre line at `z` of segment `s`, which may belong to no road any more. */
export function frameIn(s: Segment, z: number, o: RoadFrame): RoadFrame {
  const t = (z - s.z) / 5
  const chord = s.th + (s.dth * t) / 2
  o.x = s.X + Math.sin(chord) * 5 * t
  o.z = s.Z - Math.cos(chord) * 5 * t
  o.y = s.y1 + (s.y2 - s.y1) * t
  o.th = s.th + s.dth * t
  o.rx = Math.cos(o.th)
  o.rz = Math.sin(o.th)
  return o
}

export const frames = {
  /** Fills `o` with the centre line at `z`; beyond the generated road it makes more of it. */
  frame(z: number, o: RoadFrame): RoadFrame {
    return frameIn(this.seg(Math.floor(z / 5)), z, o)
  },

  /** Road coordinates of a world point near road position `guess`: a local search, not the nearest place of all. */
  project(x: number, z: number, guess: number, out?: Projection): Projection {
    const result = out ?? emptyProjection()
    const f = result.frame
    let at = guess
    for (let i = 0; i < 8; i++) {
      this.frame(at, f)
      const ahead = (x - f.x) * f.rz - (z - f.z) * f.rx
      at += clamp(ahead, -20, 20)
      if (Math.abs(ahead) < 1e-6) break
    }
    this.frame(at, f)
    result.z = at
    result.u = (x - f.x) * f.rx + (z - f.z) * f.rz
    return result
  },
} satisfies ThisType<World>
