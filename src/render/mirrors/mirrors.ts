// The mirrors: the street behind, from a camera of their own each.

import { PerspectiveCamera } from 'three'
import { MIRROR_RIM, mirrorGlassRadius, sideMirrorRadius } from '../../cabin/mirrors'
import type { Rect } from '../../ui/cockpit/layout-record'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import type { Renderer, SideMirrorGlass } from '../renderer'
import type { SceneObject } from '../scene-object'
import { realNow } from '../streaming/build-queue'
import { SIGHT } from '../streaming/visibility'
import { MirrorGlass } from './mirror-glass'
import { rearPass } from './mirror-pass'
import {
  type Freshness,
  forget,
  framesBetween,
  type Moment,
  neverDrawn,
  rearView,
  sideDetail,
  sideView,
} from './mirror-schedule'

type Side = SideMirrorGlass['side']

/** Eye points: m ahead, outwards and up from the driver's place, rad outwards from straight back, degrees across. */
const SIDE_EYE = {
  car: { fwd: 0.55, out: 1.02, up: -0.12, yaw: 0.58, hfov: 40 },
  big: { fwd: 0.35, out: 0.32, up: -0.35, yaw: 0.34, hfov: 42 },
}
/** m above the eyes, and ahead of a car's middle or behind a long body's end */
const REAR_EYE = { up: 0.12, ahead: 0.3, behind: 0.12 }
/** px: a smaller glass shows nothing */
const LEAST = { w: 8, h: 4, side: 8 }

/**
 * The freshness lies on the mirror itself, so the schedule can judge it directly and hand the same
 * object back.
 */
interface Mirror extends Freshness {
  camera: PerspectiveCamera
  glass: MirrorGlass
}

/**
 * The aspect of 1 holds only until the first picture, when the glass sets its own. Order YXZ turns
 * the camera sideways before tilting it, so the tilt stays free of roll.
 */
function createMirror(fov: number, near: number): Mirror {
  const camera = new PerspectiveCamera(fov, 1, near, SIGHT.mirrorFar)
  camera.rotation.order = 'YXZ'
  return { camera, glass: new MirrorGlass(), ...neverDrawn() }
}

/**
 * Runs after the windscreen's picture, whose triangle count decides what is left for the mirrors.
 * Each frame the glasses are fitted, the schedule picks the rear-view mirror or else one side
 * mirror for a new picture, and the glasses shown are pasted again, mostly with the picture they
 * already hold.
 */
export class Mirrors {
  private readonly rear = createMirror(18, 0.5)
  private readonly sides = new Map<Side, Mirror>()
  /**
   * Advances only while the rear-view mirror is on, so its turns are counted in its own frames.
   */
  private frame = 0
  /**
   * Set in drawRear before the camera is placed, because lookBack takes the sign of the slope from
   * it.
   */
  private wasReversed = false
  /**
   * Two scratch frames, as lookBack needs both road points at the same time.
   */
  private readonly here = emptyFrame()
  private readonly behind = emptyFrame()

  constructor(private readonly R: Renderer) {}

  /** The cameras whose pictures are on the screen. */
  get cameras(): PerspectiveCamera[] {
    const { mirror, sideMirrors } = this.R
    return [...(mirror ? [this.rear] : []), ...(sideMirrors ? this.sides.values() : [])].map(({ camera }) => camera)
  }

  /** Every picture shows what is not there any more. */
  forget(): void {
    // Clearing the time is enough even in a pause: a picture without one does not count as
    // current, whatever its held key says.
    for (const mirror of [this.rear, ...this.sides.values()]) forget(mirror)
  }

  /** @param drawn triangles of the windscreen's picture */
  draw(G: SceneObject, drawn: number): void {
    const { R } = this
    const shown = (R.sideMirrors ?? []).filter(({ w, h }) => Math.min(w, h) >= LEAST.side)
    const rect = R.mirror && R.mirror.w >= LEAST.w && R.mirror.h >= LEAST.h ? R.mirror : null
    if (!rect && !shown.length) return
    const isLow = R.mirrorLow
    const moment: Moment = {
      now: realNow(),
      drawn,
      isLow,
      every: framesBetween(isLow, R.q),
      held: R.mirrorHold ? this.heldKey(G) : '',
    }
    // Sides come first: rearView needs their ages and any loss of picture through resizing to
    // decide whether to give way.
    const sides = shown.map(glass => this.fitSide(glass, G, isLow))
    const isRearDrawn = !!rect && this.drawRear(G, rect, sides, moment)
    this.drawSides(G, shown, sides, moment, isRearDrawn)
  }

  /** While this stays the same, so do the pictures. */
  private heldKey({ t, p }: SceneObject): string {
    const { level, weatherFx, kingFx } = this.R
    return [t, p.z, p.x, p.psi, level, weatherFx, kingFx].join('|')
  }

  /** @param fine texture pixels for one of the canvas, at most `most` for one of the page */
  private fit(mirror: Mirror, { w, h }: Rect, fine: number, most: number, samples: number): void {
    // With a pixel ratio of 2 and fine at 2, the product 4 is capped by a most of 3, so a glass of
    // 300 by 80 gets a picture of 900 by 240.
    const ratio = Math.min(this.R.gl.getPixelRatio() * fine, most)
    const size = (length: number) => Math.max(16, Math.round(length * ratio))
    const smooth = Math.min(samples, this.R.gl.capabilities.maxSamples)
    // A resized target has lost its picture, so the mirror must count as never drawn.
    if (mirror.glass.fit(size(w), size(h), smooth)) forget(mirror)
  }

  private drawRear(G: SceneObject, rect: Rect, sides: readonly Mirror[], moment: Moment): boolean {
    const { R, rear } = this
    const { isLow } = moment
    const isReversed = Math.cos(G.p.psi) < 0
    // Past a quarter turn from the road's direction the old picture shows the wrong way, so it is
    // dropped at once.
    if (isReversed !== this.wasReversed) forget(rear)
    this.wasReversed = isReversed
    rear.glass.shape(rect, mirrorGlassRadius(rect.h + 2 * MIRROR_RIM, G.car ?? { id: '' }))
    this.fit(rear, rect, isLow ? 1 : 2, 3, isLow ? 0 : 4)
    // Switched off, the glass is pasted dark and its picture forgotten, so switching on draws a
    // new one; returning false leaves the frame to the sides.
    if (!R.mirrorOn) {
      forget(rear)
      rear.glass.paste(R.gl, rect, R, 0)
      return false
    }
    rear.age++
    const detail = rearView(rear, this.frame++, sides, moment)
    if (detail) {
      rear.camera.aspect = rect.w / rect.h
      this.placeRear(G)
      this.take(G, rear, rect, detail, moment)
    }
    // A camera's picture is brightened, an ordinary mirror stays as dark as the street.
    const light = R.mirrorCamera ? (1 + 0.75 * R.cabinDark) ** (1 / 2.2) : 1
    // At a cabinDark of 1 the factor is 1.75 ^ (1 / 2.2), about 1.29; the exponent suits a picture
    // that already holds screen colours.
    rear.glass.paste(R.gl, rect, R, light)
    return !!detail
  }

  private fitSide(glass: SideMirrorGlass, { car }: SceneObject, isLow: boolean): Mirror {
    // Made when a side is first shown and kept afterwards, so hiding a glass does not cost it its
    // target.
    let mirror = this.sides.get(glass.side)
    if (!mirror) {
      mirror = createMirror(20, 0.3)
      this.sides.set(glass.side, mirror)
    }
    mirror.glass.shape(glass, sideMirrorRadius(glass.w, glass.h, car ?? { id: '' }))
    this.fit(mirror, glass, isLow ? 1 : 1.5, 2, isLow ? 0 : 2)
    mirror.age++
    return mirror
  }

  private drawSides(
    G: SceneObject,
    shown: readonly SideMirrorGlass[],
    sides: readonly Mirror[],
    moment: Moment,
    isRearDrawn: boolean,
  ): void {
    // A rear-view picture in this frame rules out a side one, which keeps the two costs apart.
    const pick = isRearDrawn ? null : sideView(sides, moment)
    shown.forEach((rect, i) => {
      const mirror = sides[i]
      if (mirror === pick) {
        this.placeSide(G, mirror.camera, rect)
        this.take(G, mirror, rect, sideDetail(mirror, moment), moment)
      }
      mirror.glass.paste(this.R.gl, rect, this.R, 1)
    })
  }

  private take(G: SceneObject, mirror: Mirror, { h }: Rect, detail: 'full' | 'lite', { held }: Moment): void {
    const { camera, glass } = mirror
    camera.updateProjectionMatrix()
    // The count is stored under the detail drawn, and the budget check for the next picture of
    // that kind starts from it.
    mirror[detail] = rearPass(this.R, camera, glass.target, G, h, detail === 'lite')
    Object.assign(mirror, { age: 0, at: realNow(), held })
  }

  private placeRear(G: SceneObject): void {
    const { body } = G
    const { camera } = this.rear
    // A long body would block the view, so the eye goes behind its end; in a car it stands
    // slightly ahead of the middle.
    const fwd = body ? -(body.rear + REAR_EYE.behind) : REAR_EYE.ahead
    this.stand(G, camera, fwd, 0, (body?.cameraHeight ?? C.CAM_H) + REAR_EYE.up)
    this.lookBack(G, camera, 0.025, 0)
  }

  private placeSide(G: SceneObject, camera: PerspectiveCamera, { side, w, h }: Rect & { side: Side }): void {
    const { body } = G
    const outwards = side === 'l' ? -1 : 1
    const eye = body ? SIDE_EYE.big : SIDE_EYE.car
    camera.aspect = w / h
    // three wants the vertical angle, so the horizontal one is converted through the aspect: 40
    // degrees across at an aspect of 2 gives about 20.6.
    camera.fov = (360 / Math.PI) * Math.atan(Math.tan((eye.hfov * Math.PI) / 360) / camera.aspect)
    const fwd = eye.fwd + (body?.driverForward ?? 0)
    const out = eye.out + (body ? body.width / 2 : 0)
    this.stand(G, camera, fwd, outwards * out, (body?.cameraHeight ?? C.CAM_H) + eye.up)
    this.lookBack(G, camera, 0.02, outwards * eye.yaw)
  }

  /** m ahead, to the right and up from the vehicle's reference point */
  private stand(G: SceneObject, camera: PerspectiveCamera, fwd: number, right: number, up: number): void {
    const { x, y, z, th } = this.R.eye.car
    // At th = 0 ahead is -z and right is +x; at a quarter turn ahead is +x and right is +z.
    const [s, c] = [Math.sin(th), Math.cos(th)]
    camera.position.set(x + s * fwd + c * right, y + up + G.bump, z - c * fwd + s * right)
  }

  /** The camera follows the slope of the road behind. */
  private lookBack({ p }: SceneObject, camera: PerspectiveCamera, down: number, outwards: number): void {
    const road = this.R.scenery.roadView!
    const here = road.frame(p.z, this.here)
    const behind = road.frame(p.z - 3, this.behind)
    // Road 0.3 m higher 3 m back gives atan(0.1) * 0.9, about 0.09 rad upwards. Reversed, the
    // camera faces the other way along the road, so the sign flips.
    const slope = Math.atan2(behind.y - here.y, 3) * 0.9 * (this.wasReversed ? -1 : 1)
    // The half turn makes the camera face backwards; a positive outwards then swings it to the
    // vehicle's right, a negative one to its left.
    camera.rotation.set(slope - down, Math.PI - (here.th + p.psi) + outwards, 0)
  }
}
