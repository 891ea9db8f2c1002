// One finger drags the map, two pinch it, and so does a wheel. All that happens within a frame is told once.

type Point = readonly [x: number, y: number]

/** px between two fingers below which their distance says nothing */
const TOUCHING = 4
/** zoom for a unit of the wheel, as an exponent */
const WHEEL = 0.0015

export function createGestures(send: (action: string) => void, nextFrame: (work: () => void) => void) {
  const fingers = new Map<number, Point>()
  let pending: { factor: number; centre: Point | null; dx: number; dy: number } | null = null

  function flush(): void {
    const { factor, centre, dx, dy } = pending!
    pending = null
    if (centre && factor !== 1) send(`zoom:${factor.toFixed(4)}:${centre[0].toFixed(1)}:${centre[1].toFixed(1)}`)
    if (dx || dy) send(`pan:${dx.toFixed(2)}:${dy.toFixed(2)}`)
  }

  function change() {
    if (!pending) nextFrame(flush)
    pending ??= { factor: 1, centre: null, dx: 0, dy: 0 }
    return pending
  }

  function zoom(factor: number, centre: Point): void {
    change().factor *= factor
    change().centre = centre
  }

  return {
    down: (id: number, point: Point): void => void fingers.set(id, point),
    up: (id: number): void => void fingers.delete(id),
    wheel: (delta: number, point: Point): void => zoom(Math.exp(-WHEEL * delta), point),

    move(id: number, [x, y]: Point): void {
      const last = fingers.get(id)
      if (!last) return
      fingers.set(id, [x, y])
      if (fingers.size === 1) {
        change().dx += x - last[0]
        change().dy += y - last[1]
      } else if (fingers.size === 2) {
        const [, [ox, oy]] = [...fingers].find(([other]) => other !== id)!
        const [before, now] = [Math.hypot(last[0] - ox, last[1] - oy), Math.hypot(x - ox, y - oy)]
        if (Math.min(before, now) > TOUCHING) zoom(now / before, [(x + ox) / 2, (y + oy) / 2])
      }
    },
  }
}
