// The way to the goal: a ribbon of flowing arrows on the road, and a beam of light where it ends.
import { type BufferGeometry, Mesh, MeshBasicMaterial, type Object3D, RepeatWrapping } from 'three'
import { clamp } from '../../../core/math'
import { distance, type Point } from '../../../delivery/district/geometry'
import type { ViewMap } from '../../../delivery/district/ground'
import type { GuideState } from '../../../delivery/drive/routes/guide'
import { panelGeometry } from '../../actors/ebike/shape-kit'
import { BOTH_SIDES, drawn, painted, tex, UP, unit, type Vec3, WHITE } from '../../geometry'
import { Resources } from '../../resources'
import { flatRing } from '../flat-shapes'

/** m: between two samples, half the ribbon's width, the length of an arrow, above the ground, and kept behind the rider */
const STEP = 1.5
const HALF = 0.42
const PERIOD = 2.4
const LIFT = 0.035
const BEHIND = 2
/** arrows a second */
const FLOW = 1.2
const BEAM = { color: '#ff8a4c', height: 16, half: 0.7, fullFrom: 20 }
const RING = { inner: 1.1, outer: 1.5 }

const SEE_THROUGH = { transparent: true, depthWrite: false }
const ON_THE_ROAD = { ...SEE_THROUGH, polygonOffset: true, polygonOffsetFactor: -4, polygonOffsetUnits: -4 }

interface Sample {
  s: number
  x: number
  z: number
}

type Route = Pick<GuideState, 'line' | 's' | 'version' | 'poi' | 'progress' | 'arrived'>

/** Up to the ring: within it, the last bends before a door would lie upon each other. */
function resampled({ line, s }: Route): Sample[] {
  const samples: Sample[] = []
  const end = Math.max(0, s.at(-1)! - RING.outer)
  const steps = Math.ceil((end - 0.001) / STEP)
  for (let step = 0, i = 0; step <= steps; step++) {
    const at = Math.min(STEP * step, end)
    while (i < line.length - 2 && s[i + 1] < at) i++
    const t = clamp((at - s[i]) / (s[i + 1] - s[i] || 1), 0, 1)
    // Who stands right at the goal has a route of one point.
    const [[x0, z0], [x1, z1]] = [line[i], line[i + 1] ?? line[i]]
    samples.push({ s: at, x: x0 + (x1 - x0) * t, z: z0 + (z1 - z0) * t })
  }
  return samples
}

/** Neighbouring quads share their edge, so that no bend opens a gap. */
const ribbonGeometry = (samples: readonly Sample[], map: ViewMap): BufferGeometry =>
  drawn(B => {
    const edges = samples.map((sample, i) => {
      const [before, after] = [samples[i - 1] ?? sample, samples[i + 1] ?? sample]
      const [dx, , dz] = unit([after.x - before.x, 0, after.z - before.z])
      // It rises before a kerb, or it would run into it.
      const y = Math.max(...[before, sample, after].map(({ x, z }) => map.height(x, z))) + LIFT
      return [-HALF, HALF].map((right): Vec3 => [sample.x - dz * right, y, sample.z + dx * right])
    })
    for (let i = 1; i < samples.length; i++) {
      const [v0, v1] = [-samples[i - 1].s / PERIOD, -samples[i].s / PERIOD]
      B.quad(edges[i - 1][0], edges[i - 1][1], edges[i][1], edges[i][0], UP, WHITE, null, [0, v0, 1, v0, 1, v1, 0, v1])
    }
  }, 't')

function paintChevron(g: CanvasRenderingContext2D): void {
  g.fillStyle = 'rgba(255,255,255,.34)'
  g.fillRect(8, 0, 48, 64)
  g.fillStyle = '#fff'
  g.fill(new Path2D('M32 10 54 36 54 50 32 26 10 50 10 36Z'))
}

function paintBeam(g: CanvasRenderingContext2D): void {
  const fade = g.createLinearGradient(0, 0, 0, 128)
  fade.addColorStop(0, 'rgba(255,255,255,0)')
  fade.addColorStop(0.55, 'rgba(255,255,255,.35)')
  fade.addColorStop(1, 'rgba(255,255,255,.9)')
  g.fillStyle = fade
  g.fillRect(0, 0, 4, 128)
}

const beamGeometry = (): BufferGeometry =>
  drawn(B => {
    const { half, height } = BEAM
    for (const [x, z] of [
      [half, 0],
      [0, half],
    ]) {
      B.quad([-x, 0, -z], [x, 0, z], [x, height, z], [-x, height, -z], null, WHITE, null, [0, 0, 1, 0, 1, 1, 0, 1])
    }
  }, 't')

export class DeliveryGuideView {
  readonly ribbon: Mesh<BufferGeometry, MeshBasicMaterial>
  readonly beam: Mesh<BufferGeometry, MeshBasicMaterial>
  private readonly resources = new Resources()
  private samples: Sample[] = []
  private built: Pick<Route, 'line' | 'version' | 'poi'> | null = null

  constructor(
    scene: Object3D,
    private readonly map: ViewMap,
  ) {
    const { resources } = this
    const arrows = resources.keep(
      Object.assign(tex(painted(64, 64, paintChevron)), { wrapT: RepeatWrapping, flipY: false, anisotropy: 4 }),
    )
    const amber = new MeshBasicMaterial({ map: arrows, color: '#ffb84d', opacity: 0.9, ...ON_THE_ROAD })
    this.ribbon = new Mesh(panelGeometry(0, 0), resources.keep(amber))
    Object.assign(this.ribbon, { name: 'delivery-route', renderOrder: 2, frustumCulled: false, visible: false })

    const fade = resources.keep(tex(painted(4, 128, paintBeam)))
    const light = new MeshBasicMaterial({ map: fade, color: BEAM.color, fog: false, ...SEE_THROUGH, ...BOTH_SIDES })
    const ring = new MeshBasicMaterial({ color: BEAM.color, opacity: 0.85, ...ON_THE_ROAD, ...BOTH_SIDES })
    this.beam = new Mesh(resources.keep(beamGeometry()), resources.keep(light))
    Object.assign(this.beam, { name: 'delivery-destination', renderOrder: 3, visible: false })
    this.beam.add(
      new Mesh(resources.keep(flatRing(RING.inner, RING.outer, 32).translate(0, 0.05, 0)), resources.keep(ring)),
    )
    scene.add(this.ribbon, this.beam)
  }

  update(state: Route | null | undefined, dt: number, reduced: boolean): void {
    const { ribbon, beam, built } = this
    beam.visible = !!state?.line?.length
    ribbon.visible = beam.visible && !state?.arrived
    if (!state || !beam.visible) return
    // A new guide to the same goal counts its versions from 1 again: only its line tells it from the last.
    if (state.version !== built?.version || state.poi !== built.poi || state.line !== built.line) this.rebuild(state)
    const last = this.samples.length - 1
    const first = clamp(Math.ceil((state.progress - BEHIND) / STEP) - 1, 0, last)
    ribbon.geometry.setDrawRange(6 * first, 6 * (last - first))
    const { offset } = ribbon.material.map!
    if (!reduced) offset.y = (offset.y + FLOW * dt) % 1
    const { x, z } = state.poi
    beam.position.set(x, this.map.height(x, z), z)
  }

  /** From nearby the beam fades, and leaves the door and its sign to be seen. */
  seenFrom(eye: Point): void {
    this.beam.material.opacity = clamp(distance(eye, this.beam.position) / BEAM.fullFrom, 0, 1)
  }

  private rebuild(state: Route): void {
    const { line, version, poi } = state
    this.built = { line, version, poi }
    this.samples = resampled(state)
    this.ribbon.geometry.dispose()
    this.ribbon.geometry = ribbonGeometry(this.samples, this.map)
  }

  destroy(): void {
    this.ribbon.removeFromParent().geometry.dispose()
    this.beam.removeFromParent()
    this.resources.dispose()
  }
}
