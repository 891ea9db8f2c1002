// The drive moves a car across the road at its full pace from one step to the next. Its nose takes a moment to follow.

/** per second */
const FOLLOWS = 5

export class NoseAngles {
  private readonly known = new WeakMap<object, { angle: number; t: number }>()

  /**
   * @param wanted rad, where the car's way across the road points its nose
   * @param now s of the drive
   */
  turn(vehicle: object, wanted: number, now: number): number {
    const nose = this.known.get(vehicle)
    if (!nose) {
      this.known.set(vehicle, { angle: wanted, t: now })
      return wanted
    }
    const dt = now - nose.t
    if (dt < 0 || dt > 1) nose.angle = wanted
    else nose.angle += (wanted - nose.angle) * Math.min(1, dt * FOLLOWS)
    nose.t = now
    return nose.angle
  }

  /** A vehicle goes on as another record: as that one stood, so it stands. */
  pass(from: object | undefined, to: object): void {
    const nose = from && this.known.get(from)
    if (nose) this.known.set(to, { ...nose })
  }

  has(vehicle: object): boolean {
    return this.known.has(vehicle)
  }
}
