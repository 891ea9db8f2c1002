// The one object that owns the page's graphics context and draws every drive. It reads what it draws and changes nothing
// in it. `frame.ts` is the list of what happens in a picture.

import { DirectionalLight, Fog, HemisphereLight, PerspectiveCamera, Scene, WebGLRenderer } from 'three'
import type { Flash } from '../cabin/glass'
import { MIRROR_RIM } from '../cabin/mirrors'
import type { Walker } from '../sim/walkers/walker'
import type { CockpitLayout, Rect } from '../ui/cockpit/layout-record'
import { C } from '../world/constants'
import type { World } from '../world/world'
import { deliveryPersonRig, streetWalkerGeometry } from './actors/people/street-walker'
import { Traffic } from './actors/traffic'
import { createStreetWalkers3d, type StreetWalkers3d } from './actors/walkers'
import { BusQueues } from './bus-queues'
import { type RendererHost, watchContext } from './context-watch'
import { DriverCamera } from './driver-camera'
import { drawFrame } from './frame'
import { BusDock } from './ground/bus-dock'
import { DangerMarks } from './ground/danger-zone'
import { EnergyBay } from './ground/energy-bay'
import { LaneZone } from './ground/lane-zone'
import { Markers } from './guides/markers'
import { createRageMarker3d, type RageBadge } from './guides/rage-badge'
import { Headlights } from './headlights'
import { GroundPlan } from './light/ground-plan'
import { materials } from './look/materials'
import { compileFine, compilePlain } from './look/shaders/plain-shaders'
import { Mirrors } from './mirrors/mirrors'
import { PhotoFlashes } from './photo-flashes'
import { afterFrame, Preparation, type PreparationStage } from './preparation'
import { type Detail, QUALITY_LOW, qualityAt, wholeLevel } from './quality'
import type { SceneObject } from './scene-object'
import { makeResource, type SceneRequest } from './scene-resources'
import { Signals } from './signals'
import { type Daylight, fogFar } from './sky/daylight'
import { Lightning } from './sky/lightning'
import { Precipitation } from './sky/precipitation'
import { createSky, type Sky } from './sky/sky'
import { TopModeSky } from './sky/top-mode-sky'
import { RoadScenery } from './streaming/streaming'
import { ViewStretch } from './streaming/view-stretch'
import { type Body, halfAngle, inView, type Ranges, ranges } from './streaming/visibility'
import { buildOn } from './street/card'
import { TollArms } from './toll-arms'
import { WaitingPassenger } from './waiting-passenger'

export { QUALITY_LOW } from './quality'

/** Of the cockpit's layout: the horizon's row and the focal length at rest, page pixels. */
export type ViewLayout = Pick<CockpitLayout, 'hz' | 'f'>

export interface SideMirrorGlass extends Rect {
  side: 'l' | 'r'
}

const NOBODY: readonly Walker[] = []

export class Renderer {
  readonly gl: WebGLRenderer
  readonly scene = new Scene()
  readonly cam = new PerspectiveCamera(50, 1, 0.3, 900)
  readonly fog = new Fog('#c9d8e4', 80, 700)
  readonly hemi = new HemisphereLight('#fff', '#776', 1.6)
  readonly sun = new DirectionalLight('#fff', 2)

  // What the pictures are made of; `frame.ts` says in which order
  readonly eye = new DriverCamera(this.cam)
  readonly stretch = new ViewStretch()
  readonly scenery = new RoadScenery(this)
  readonly groundPlan = new GroundPlan()
  readonly sky: Sky
  readonly precipitation = new Precipitation(this.scene)
  readonly lightning = new Lightning(this)
  readonly topModeSky = new TopModeSky(this.scene)
  readonly headlights: Headlights
  readonly traffic: Traffic
  readonly signals: Signals
  readonly tollArms: TollArms
  readonly markers: Markers
  readonly passenger: WaitingPassenger
  readonly flashes: PhotoFlashes
  readonly stopZone: LaneZone
  readonly energyBay: EnergyBay
  readonly danger: DangerMarks
  readonly busDock: BusDock
  readonly busQueues = new BusQueues(this.scene)
  /** made when a drive is made ready, or for the first picture that has them */
  walkers: StreetWalkers3d | null = null
  rageBadge: RageBadge | null = null
  readonly mirrors = new Mirrors(this)
  private readonly preparation: Preparation

  // Written by the shell before each frame
  /** s since the last step of the drive: what moves is drawn that much further on */
  sinceStep = 0
  /** glass of the rear-view mirror, page pixels; null where none is shown */
  mirror: Rect | null = null
  /** false when the cargo body blocks the rear window */
  mirrorOn = true
  /** the mirror shows a camera's picture */
  mirrorCamera = false
  /** the mirrors keep their last pictures */
  mirrorHold = false
  sideMirrors: SideMirrorGlass[] | null = null
  /** the windscreen's lightning flash */
  bolt: Flash | null = null
  /** rain and snow are drawn outside the car */
  weatherFx = true
  /** the top mode opens the view */
  kingFx = true

  // Set by `pictures.ts`: this one is no frame of the screen, and shows nobody on foot
  tempShot = false
  noWalkers = false

  // Quality
  level = 0
  /** 2 every detail, 0 the fewest */
  q: Detail = 2
  maxDpr = 1.5
  /** road segments in view */
  D = 140
  mirrorLow = false

  // View, in page pixels: the canvas, the height of a picture whose middle is the horizon, the focal length at rest and now
  W = 0
  H = 0
  dpr = 1
  L: ViewLayout = { hz: 0, f: 0 }
  fullH = 0
  f0 = 0
  fv = 0

  /** the light of the hour; null until the first picture */
  daylight: (Daylight & { key: number }) | null = null
  /** how often the graphics context came back */
  prepareEpoch = 0
  private readonly context: { readonly lost: boolean }

  /** Throws where the device has no WebGL 2. */
  constructor(
    readonly cv: HTMLCanvasElement,
    readonly host: RendererHost = {},
  ) {
    // The context comes first: a device without one fails before atlases are painted.
    this.gl = new WebGLRenderer({ canvas: cv, antialias: true, powerPreference: 'high-performance' })
    buildOn(this.gl)
    materials()
    this.context = watchContext(cv, host, () => {
      this.prepareEpoch++
      buildOn(this.gl)
      this.world = null
      this.groundPlan.forget()
      this.preparation.renew()
      this.sceneryChanged()
    })
    const { scene, cam } = this
    // The root never moves; recomputing it would recompute the whole street.
    scene.matrixAutoUpdate = false
    // Most of what could move is hidden most of the time.
    scene.updateMatrixWorld = () => {
      const { children } = scene
      for (let i = 0; i < children.length; i++) if (children[i].visible) children[i].updateMatrixWorld()
    }
    scene.fog = this.fog
    scene.add(this.hemi, this.sun, this.sun.target)
    this.sky = createSky(scene, host.fetchPicture, () => this.lost)
    this.headlights = new Headlights(scene)
    this.traffic = new Traffic()
    scene.add(this.traffic.group)
    this.signals = new Signals(scene, cam)
    this.tollArms = new TollArms(scene)
    this.markers = new Markers(scene, cv.id === 'scene' ? document.getElementById('turn-label') : null)
    this.passenger = new WaitingPassenger(scene)
    this.flashes = new PhotoFlashes(scene)
    this.stopZone = new LaneZone(scene)
    this.energyBay = new EnergyBay(scene)
    this.danger = new DangerMarks(scene)
    this.busDock = new BusDock(scene)
    this.preparation = new Preparation(this.preparationStage())
  }

  private preparationStage(): PreparationStage {
    const renderer = this
    const { gl, scene, cam } = this
    return {
      gl,
      scene,
      cam,
      get lost() {
        return renderer.lost
      },
      make: key => makeResource(renderer, key),
      afterFrame,
      now: () => performance.now(),
    }
  }

  get lost(): boolean {
    return this.context.lost
  }

  /** Darkness by the clock, overcast and storm, 0 to 1. */
  get night(): number {
    return this.daylight?.night ?? 0
  }
  get gloom(): number {
    return this.daylight?.gloom ?? 0
  }
  get storm(): number {
    return this.daylight?.storm ?? 0
  }
  /** The cabin's share of the darkness. */
  get cabinDark(): number {
    return this.headlights.cabinDark
  }

  /** The road that the street was built for. Null builds everything anew in the next frame. */
  get world(): World | null {
    return this.scenery.world
  }
  set world(world: null) {
    this.scenery.world = world
  }

  makeWalkers(): StreetWalkers3d {
    this.walkers ??= createStreetWalkers3d(
      this.scene,
      materials().walkers,
      { streetWalkerGeometry, deliveryPersonRig },
      7,
    )
    return this.walkers
  }

  /** For the windscreen's picture, below the rear-view mirror. */
  placeRageBadge(G: SceneObject): void {
    const { mirror } = this
    const covered = mirror ? mirror.y + mirror.h + 2 * MIRROR_RIM : 0
    this.rageBadge?.update(G, this.cam, this.sinceStep, this.fullH, false, this.L.hz - covered)
  }

  makeRageBadge(): RageBadge {
    this.rageBadge ??= createRageMarker3d(this.scene, this.traffic.batches)
    return this.rageBadge
  }

  /** Those who were drawn last, if that was on this road. */
  pedestrians(world: World): readonly Walker[] {
    return this.walkers?.logic.world === world ? this.walkers.logic.out : NOBODY
  }

  render(G: SceneObject): void {
    drawFrame(this, G)
  }

  /** Whether such a drive can begin without a stutter. */
  prepared(request: SceneRequest): boolean {
    return this.preparation.prepared(request)
  }

  /** Resolves when it can. */
  prepare(request: SceneRequest): Promise<void> {
    this.sky.loadArt()
    return this.preparation.prepare(request)
  }

  /** Somebody waits until it can. */
  get preparing(): boolean {
    return this.preparation.busy
  }

  /** Makes what a drive shows, at once. */
  create(request: SceneRequest): void {
    this.preparation.create(request)
  }

  resize(W: number, H: number, dpr: number, L: ViewLayout): void {
    Object.assign(this, { W, H, dpr, L, fullH: 2 * (H - L.hz), f0: L.f })
    this.applySize()
    this.cam.aspect = W / this.fullH
    this.cam.setViewOffset(W, this.fullH, 0, this.fullH / 2 - L.hz, W, H)
    this.setFov(L.f)
    this.fv = 0
    this.sky.size(H, L.f)
  }

  private applySize(): void {
    this.gl.setPixelRatio(Math.min(this.dpr, this.maxDpr))
    this.gl.setSize(this.W, this.H, false)
  }

  /** Road segments in view now. */
  view(): number {
    return this.D * this.stretch.Dx
  }

  /** m that a page pixel covers at 1 m from the camera. */
  pixel(): number {
    return (2 * Math.tan((this.cam.fov * Math.PI) / 360)) / this.fullH
  }

  visibleRanges(z: number, yaw: number): Ranges {
    const [rear] = this.mirror ? this.mirrors.cameras : []
    const widest = Math.max(halfAngle(this.cam), rear ? halfAngle(rear) : 0)
    return ranges(z, yaw, this.view() * C.SEG, widest)
  }

  /** Whether any camera can see a car that left the road. */
  ghostInView(ghost: Body): boolean {
    return [this.cam, ...this.mirrors.cameras].some(camera => inView(camera, this.fog.far, ghost))
  }

  /** Pictures taken of the scenery are old. */
  sceneryChanged(): void {
    this.mirrors.forget()
  }

  /** Applies a focal length. */
  setFov(f: number): void {
    this.cam.fov = (Math.atan(this.fullH / 2 / f) * 360) / Math.PI
    this.cam.far = (this.view() * C.SEG + 120) * this.stretch.seaFog
    this.cam.updateProjectionMatrix()
  }

  /** The view got longer or shorter. */
  viewChanged(): void {
    if (this.W) this.setFov(this.fv || this.f0)
    if (this.daylight) this.fog.far = fogFar(this.daylight, this.view(), this.stretch.seaFog)
  }

  /** Any number: it is cut to a whole level. */
  setLevel(n: number): void {
    const { clouds, lampGlow, ...own } = qualityAt(n)
    Object.assign(this, own, { level: wholeLevel(n) })
    if (own.q > 0) compileFine()
    else if (!this.gl.info.programs?.length) compilePlain()
    this.sky.clouds.visible = clouds
    materials().pts.visible = lampGlow
    this.sceneryChanged()
    if (this.W) this.applySize()
    this.viewChanged()
  }

  /** Whether the player wants to see the effects of the top mode. */
  setKingFx(on: boolean): void {
    this.kingFx = on
  }

  /** One level towards the most economical; false at the end. */
  degrade(): boolean {
    if (this.level >= QUALITY_LOW) return false
    this.setLevel(this.level + 1)
    return true
  }

  upgrade(): boolean {
    if (this.level <= 0) return false
    this.setLevel(this.level - 1)
    return true
  }
}
