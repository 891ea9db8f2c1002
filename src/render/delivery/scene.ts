// The district as the rider sees it, for one visit. It draws with the page's one graphics context, reads the ride and
// changes nothing in it, and frees all that it has made. `render` is the list of what happens in a picture.

import { type Object3D, type PerspectiveCamera, Scene as Root, type WebGLRenderer } from 'three'
import { distance, type Pose } from '../../delivery/district/geometry'
import type { Grid } from '../../delivery/district/grid'
import { DeliveryInterior } from '../../delivery/drive/interior'
import type { DeliveryRide } from '../../delivery/drive/ride'
import type { GuideState } from '../../delivery/drive/routes/guide'
import type { DeliveryTraffic } from '../../delivery/drive/street/traffic'
import type { DeliveryWalkers } from '../../delivery/drive/street/walkers'
import { feet } from '../light/feet'
import { finishWith, indoors } from '../light/finish'
import { GroundPlan, withoutPlan } from '../light/ground-plan'
import { figurePatch } from '../look/shaders/figure-patch'
import { uniforms } from '../look/uniforms'
import { makeCabinets } from './district/cabinets'
import { DistrictMesh } from './district/district-mesh'
import { DeliveryInteriorView } from './district/interior-view'
import { DistrictSky } from './district/sky'
import { BikeMarker } from './guide/bike-marker'
import { DeliveryGuideView } from './guide/guide-ribbon'
import { Dash } from './rider/dash'
import { Headlight } from './rider/headlight'
import { HandlebarMirrors } from './rider/mirrors'
import { type RiderLook, RiderParts } from './rider/rider-parts'
import { RiderPose } from './rider/rider-pose'
import { ScopedResources } from './rider/scopes'
import { DeliveryTrafficView } from './street/traffic-view'
import { WalkersView } from './street/walkers-view'

/** m: from where the rider stands to the bag that he leaves, and how far he goes before it is taken in */
const BAG = { before: 0.55, gone: 40 }

export interface Inside {
  walker: DeliveryRide
  view: DeliveryInteriorView
  camera: { camera: PerspectiveCamera }
}

export class Scene {
  readonly scene = new Root()

  // Written by the shift before each frame
  firstPerson = true
  /** the mirrors keep their last picture */
  mirrorHold = false
  /** on foot he carries the bag */
  holdBag = false
  /** shade, the pools of lamps and the grain of surfaces are drawn */
  isDetailed = true
  /** how often the graphics context came back: the renderer's `prepareEpoch` */
  epoch = 0

  readonly parts: RiderParts
  readonly bikeMarker: BikeMarker
  private readonly resources = new ScopedResources(figurePatch)
  private readonly plan = this.resources.keep(new GroundPlan())
  private readonly sky: DistrictSky
  private readonly mirrors: HandlebarMirrors
  private readonly poser: RiderPose
  private readonly headlight: Headlight
  private readonly guide: DeliveryGuideView
  private readonly dash: Dash
  private readonly notInMirrors: readonly Object3D[]
  private city: DistrictMesh
  private trafficView: DeliveryTrafficView | null = null
  private walkersView: WalkersView | null = null
  /** A room that nobody sees: while it exists, the shaders of all rooms stay compiled. */
  private sampleRoom: DeliveryInteriorView | null = null
  /** the context that the last picture was drawn in */
  private drawnIn: number | null = null
  private destroyed = false

  constructor(readonly map: Grid) {
    const { scene, resources } = this
    try {
      // The root never moves; recomputing it would recompute the whole district.
      scene.matrixAutoUpdate = false
      this.sky = new DistrictSky(scene, resources)
      this.city = new DistrictMesh(map)
      this.mirrors = new HandlebarMirrors(resources)
      this.parts = new RiderParts(resources, this.mirrors.material)
      this.poser = new RiderPose(this.parts, map)
      this.headlight = new Headlight(scene, resources)
      this.guide = new DeliveryGuideView(scene, map)
      makeCabinets(scene, map, resources)
      this.bikeMarker = new BikeMarker(resources)
      const { rider, model, shadow, placedBag } = this.parts
      this.dash = new Dash(model.steeringParts, resources)
      this.notInMirrors = [model.bike, rider.root, shadow, this.bikeMarker]
      scene.add(this.city.group, placedBag, ...this.notInMirrors)
    } catch (error) {
      this.destroy()
      throw error
    }
  }

  /** Darkness by the clock, 0 to 1. */
  get night(): number {
    return this.sky.now.night
  }

  setLook(look: RiderLook): void {
    this.parts.setLook(look)
  }

  setMirrorLevel(level: number): void {
    this.mirrors.setLevel(level)
  }

  setSky(hour: number, rain: boolean): void {
    this.sky.set(hour, rain)
    this.trafficView?.setNight(this.night)
  }

  /** Whole km/h, and 0 to 1 or null. */
  setDash(speed: number | null, battery: number | null): void {
    this.dash.set(speed, battery)
  }

  attachTraffic(traffic: DeliveryTraffic): void {
    this.trafficView?.destroy()
    this.trafficView = new DeliveryTrafficView(this.scene, traffic)
    this.trafficView.setNight(this.night)
  }

  attachWalkers(walkers: DeliveryWalkers): void {
    this.walkersView?.destroy()
    this.walkersView = new WalkersView(this.scene, walkers, this.map)
  }

  /** Leaves the bag at a door, or takes it away. */
  placeBag(door: Pose | null): void {
    const { placedBag } = this.parts
    placedBag.visible = !!door
    if (!door) return
    const [x, z] = [door.x + Math.sin(door.yaw) * BAG.before, door.z + Math.cos(door.yaw) * BAG.before]
    placedBag.position.set(x, this.map.height(x, z), z)
    placedBag.rotation.y = door.yaw
  }

  /** Takes the rider into the scene of a building, or back into this one. */
  carry(root: Object3D): void {
    root.add(this.parts.rider.root, this.parts.shadow)
    this.poser.actorY = null
  }

  pose(ride: DeliveryRide, dt: number, reduced: boolean, withBike: boolean): void {
    this.poser.update(ride, dt, reduced, withBike, this)
  }

  render(
    ride: DeliveryRide,
    gl: WebGLRenderer,
    camera: PerspectiveCamera,
    dt: number,
    reduced: boolean,
    nav?: GuideState | null,
  ): void {
    const { scene, sky, mirrors } = this
    const { model, placedBag } = this.parts
    const isRiding = ride.mode === 'riding'
    if (this.epoch !== this.drawnIn) this.prepare(gl, camera)
    this.guide.update(nav, dt, reduced)
    this.guide.seenFrom(camera.position)
    feet.begin(camera.position)
    this.trafficView?.update(ride)
    if (distance(ride, placedBag.position) > BAG.gone) placedBag.visible = false
    sky.update(ride, ride.rain, dt, reduced)
    this.city.seenFrom(camera.position)
    uniforms.visualQuality.value = this.isDetailed ? 1 : 0
    if (this.isDetailed) this.plan.update(gl, this.city.group, camera, sky.finish.shadows)
    else withoutPlan()
    this.pose(ride, dt, reduced, true)
    this.bikeMarker.place(ride, model.bike.position.y, camera, dt, reduced, isRiding ? 0 : gl.domElement.clientHeight)
    this.headlight.update(isRiding ? sky.now.beam : 0, model.front, ride, this.map.height(ride.x, ride.z))
    this.walkersView?.update(camera.position)
    feet.end()
    // The taxi sets this once for each road, and has to find it as it left it.
    const groundOn = uniforms.groundOn.value
    uniforms.groundOn.value = 0
    mirrors.show(this.firstPerson && isRiding)
    if (mirrors.isDue(this.mirrorHold, performance.now())) mirrors.take(gl, scene, model, this.notInMirrors)
    gl.render(scene, camera)
    uniforms.groundOn.value = groundOn
  }

  renderInside({ walker, view, camera }: Inside, gl: WebGLRenderer, dt: number, reduced: boolean): void {
    uniforms.wet.value = uniforms.glow.value = 0
    finishWith(indoors())
    withoutPlan()
    this.pose(walker, dt, reduced, false)
    gl.render(view.scene, camera.camera)
  }

  /** Before the first picture in a context: dusk, rain, the first offer and the first door shall not stutter. */
  private prepare(gl: WebGLRenderer, camera: PerspectiveCamera): void {
    const { scene, parts } = this
    if (this.drawnIn !== null) {
      // The streets and houses were on the graphics card alone.
      this.city.destroy()
      this.city = new DistrictMesh(this.map)
      scene.add(this.city.group)
      this.mirrors.forget()
      this.plan.forget()
    }
    this.drawnIn = this.epoch
    const spec = { building: '', name: '', floor: 2, room: 201, lift: 'stairs', elevator: false } as const
    // One door and the porch have the shaders of all; each corner of the rest would get a light of its own.
    const layout = new DeliveryInterior(spec)
    const [floors, doors] = [layout.floors.slice(1, 2), layout.doors.slice(0, 1)]
    Object.assign(layout, { floors, doors, walls: [], props: [] })
    this.sampleRoom ??= new DeliveryInteriorView(layout)
    const room = this.sampleRoom.scene
    for (const part of [room, parts.rider.root, parts.shadow]) gl.compile(part, camera, room)
    gl.compile(scene, camera)
  }

  destroy(): void {
    if (this.destroyed) return
    this.destroyed = true
    for (const part of [this.city, this.guide, this.trafficView, this.walkersView, this.sampleRoom]) part?.destroy()
    this.resources.dispose()
    this.scene.clear()
  }
}
