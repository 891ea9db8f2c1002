// Stick, handlebar, throttle, brake and the look around: what the fingers on them mean for the ride.
import { clamp } from '../../../core/math'
import type { Point } from '../../../ui/kit/gestures/adjust'
import type { RideIntent } from '../../drive/ride-input'
import { follow, type Surface } from './follow'

export type ControlElements = Record<'area' | 'knob' | 'bar' | 'barGrip' | 'throttle' | 'brake' | 'look', HTMLElement>

/** What the stick does, or the handlebar. */
export type Steering = 'walk' | 'stick' | 'bar'

export interface RideFingers {
  allowed(): boolean
  steering(): Steering
  /** the camera's heading */
  basis(): number
  onInput(input: RideIntent): void
  onLook(dx: number, dy: number): void
}

/** Shares of the stick's width and of that radius; px between its rim and the knob. */
const STICK = { radius: 0.43, dead: 0.12, rim: 5 }
/** A share of the bar's width, px at least, and a share of that; px down before it brakes, and until it does fully. */
const BAR = { travel: 0.32, leastTravel: 40, dead: 0.06, freePull: 18, pull: 56 }
/** px and degrees by which the picture follows */
const GRIP = { down: 6, turn: 26 }
const AT_REST: Point = { x: 0, y: 0 }

/** @param x, y from the stick's middle, in its radius; y is up */
export function stickValue(x: number, y: number): Point {
  const length = Math.hypot(x, y)
  if (length <= STICK.dead) return AT_REST
  const factor = Math.min(1, (length - STICK.dead) / (1 - STICK.dead)) / length
  return { x: x * factor, y: y * factor }
}

/** @param right, down px from where the finger came down */
export function barValue(right: number, down: number, width: number): Point {
  const share = right / Math.max(BAR.leastTravel, BAR.travel * width)
  const steer = Math.sign(share) * clamp((Math.abs(share) - BAR.dead) / (1 - BAR.dead), 0, 1)
  return { x: steer, y: -clamp((down - BAR.freePull) / BAR.pull, 0, 1) }
}

/** The result lets go of everything. */
export function bindRideControls(surface: Surface, elements: ControlElements, fingers: RideFingers): () => void {
  const { area, knob, bar, barGrip } = elements
  const { allowed, steering } = fingers
  const now = { ...AT_REST, throttle: false, braking: false, basis: 0 }

  function report(change: Partial<typeof now>): void {
    const { x, y, throttle, braking, basis } = Object.assign(now, change)
    const way = steering()
    // On foot the brake's button makes him run.
    if (way === 'walk') fingers.onInput({ source: 'stick', x, y, basis, sprint: braking })
    else fingers.onInput({ source: way, x, y, throttle, brake: braking })
  }

  const stick = { centre: AT_REST, radius: 1, travel: 0 }
  function showStick(value: Point): void {
    knob.style.transform = `translate(${value.x * stick.travel}px, ${-value.y * stick.travel}px)`
    report(value)
  }
  const moveStick = ({ x, y }: Point) =>
    showStick(stickValue((x - stick.centre.x) / stick.radius, (stick.centre.y - y) / stick.radius))
  const releaseStick = follow(surface, area, {
    allowed: () => allowed() && steering() !== 'bar',
    start(at) {
      const { left, top, width, height } = area.getBoundingClientRect()
      stick.centre = surface.point({ clientX: left + width / 2, clientY: top + height / 2 })
      stick.radius = STICK.radius * area.offsetWidth
      stick.travel = Math.max(0, (area.clientWidth - knob.offsetWidth) / 2 - STICK.rim)
      // It stays for the whole touch, or a camera that follows him would turn him in circles.
      now.basis = fingers.basis()
      moveStick(at)
    },
    move: moveStick,
    end() {
      if (steering() === 'walk') releaseBrake()
      showStick(AT_REST)
    },
  })

  const grip = { from: AT_REST, width: 0 }
  function showBar({ x, y }: Point): void {
    barGrip.style.transform = `translateY(${(-y * GRIP.down).toFixed(1)}px) rotate(${(x * GRIP.turn).toFixed(1)}deg)`
    bar.classList.toggle('pulled', y < 0)
    report({ x, y })
  }
  const onBar = () => allowed() && steering() === 'bar'
  const releaseBar = follow(surface, bar, {
    allowed: onBar,
    start: from => Object.assign(grip, { from, width: bar.offsetWidth }),
    move: ({ x, y }) => showBar(barValue(x - grip.from.x, y - grip.from.y, grip.width)),
    end: () => showBar(AT_REST),
  })

  const button = (element: HTMLElement, name: 'throttle' | 'braking', allowed: () => boolean) =>
    follow(surface, element, { allowed, start: () => report({ [name]: true }), end: () => report({ [name]: false }) })
  const releaseThrottle = button(elements.throttle, 'throttle', onBar)
  const releaseBrake = button(elements.brake, 'braking', allowed)

  let looked = AT_REST
  const releaseLook = follow(surface, elements.look, {
    allowed,
    start(at) {
      looked = at
    },
    move(at) {
      fingers.onLook(at.x - looked.x, at.y - looked.y)
      looked = at
    },
    end() {},
  })

  return () => {
    for (const release of [releaseStick, releaseBar, releaseThrottle, releaseBrake, releaseLook]) release()
  }
}
