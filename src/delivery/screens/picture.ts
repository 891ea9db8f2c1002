// Draws a shift: the street or a building through the camera that is due, and the small map.
import { DeliveryChaseCamera } from '../../render/delivery/cameras/chase-camera'
import { DeliveryHeadCamera } from '../../render/delivery/cameras/head-camera'
import { DeliveryInteriorCamera } from '../../render/delivery/cameras/interior-camera'
import { DeliveryInteriorView } from '../../render/delivery/district/interior-view'
import { DeliveryMinimap, type MinimapMarks } from '../../render/delivery/guide/minimap'
import { posterShot } from '../../render/delivery/photo'
import { deliveryMirrorLevel } from '../../render/delivery/rider/mirrors'
import { type Inside, Scene } from '../../render/delivery/scene'
import type { Game } from '../../shell/game'
import { insideGoal } from '../drive/shift/building'
import { savedRide } from '../drive/shift/checkpoint'
import type { RiderShift } from '../drive/shift/shift'
import type { Picture } from '../drive/shift/stage'
import { clockOf } from '../periods'
import { orders } from '../shift'
import { look } from '../shop/gear'
import { address, merchant, world } from '../world'

/**
 * Draws a shift from one district scene that lasts as long as the picture, plus a room built for
 * each visit indoors. Each draw() reads the shift as it is then and renders either the room or the
 * street, the latter with the small map. The rider is carried between the two scenes: enter()
 * takes him into the room, and leave() brings him back and destroys it, so leave() belongs between
 * two enters. photoOfSave() needs no shift and makes a scene of its own.
 */
export interface RiderPicture extends Picture {
  /** Where the rider is kept indoors, in px from the middle of the screen: his phone lies over the rest. */
  keepAside(pixels: number): void
  /** The small map is drawn there from now on; `offer` tells the id of the one on the phone's card. */
  showMap(canvas: HTMLCanvasElement, offer: () => string | null): void
  resize(width: number, height: number): void
  /** A finger drags the view. */
  turn(dx: number, dy: number): void
  photo(): HTMLCanvasElement
  destroy(): void
}

/**
 * With an offer on the phone's card the map previews that job alone, and all cabinets. Otherwise,
 * also when the id is not in the pool, it shows the orders' stops without the current target and
 * without the shift's own cabinet. A null battery gives no cabinets.
 */
function mapMarks(shift: RiderShift, offerId: string | null): MinimapMarks {
  const offer = shift.pool.offers.find(({ id }) => id === offerId)
  const swaps = shift.battery() === null ? [] : world().cabinets
  const cabinets = swaps.filter(cabinet => offer || cabinet !== shift.cabinet).map(({ door }) => door)
  if (offer)
    return { cabinets, preview: { shop: merchant(offer.merchantId)!.door, drop: address(offer.addressId)!.door } }
  const stops = orders(shift.data)
    .filter(({ id }) => id !== shift.target)
    .map(({ stage, merchantId, addressId }) => {
      // An order still at 'accepted' is marked at its shop; at any other stage the mark is at its
      // address.
      const pickup = stage === 'accepted'
      return { ...(pickup ? merchant(merchantId) : address(addressId))!.door, pickup }
    })
  return { cabinets, stops }
}

export function createPicture(game: Game, shift: RiderShift): RiderPicture {
  const { renderer } = game
  const { gl } = renderer
  const { map, prefs, ride } = shift
  const cameras = { first: new DeliveryHeadCamera(), chase: new DeliveryChaseCamera() }
  const roomCamera = new DeliveryInteriorCamera()
  const scene = new Scene(map)
  let room: Inside | null = null
  let small: { map: DeliveryMinimap; offer(): string | null } | undefined
  /** size and pixel ratio of the canvas: setting them again would empty it */
  let sized = ''
  let isUpright = false
  // A throw in here leaves the caller without a picture to destroy, so the half-built scene has to
  // be freed on the spot.
  try {
    scene.setLook(look(shift.profile))
    scene.setMirrorLevel(deliveryMirrorLevel(shift.data.career.quality, renderer.level))
    scene.isDetailed = renderer.q > 0
    scene.attachTraffic(shift.traffic)
    scene.attachWalkers(shift.walkers)
  } catch (error) {
    scene.destroy()
    throw error
  }

  function drawStreet(dt: number, running: boolean, reduced: boolean): void {
    const view = cameras[prefs.view]
    cameras.chase.distance = prefs.camera
    view.update(ride, map, dt, reduced)
    // The clock is divided by 60, so 750 becomes 12.5, the same scale as the 12 in photoOfSave().
    scene.setSky(clockOf(shift.data) / 60, ride.rain)
    scene.firstPerson = prefs.view === 'first'
    scene.mirrorHold = !running
    // Upright, the plate with the speed lies on the bike's own.
    scene.setDash(isUpright ? null : Math.round(Math.abs(ride.v) * 3.6), shift.battery())
    scene.render(ride, gl, view.camera, dt, reduced, shift.navState)
    // Skipped before showMap() has given a canvas and while the phone is folded, which also saves
    // collecting the marks.
    if (!small || shift.phone.collapsed) return
    const bike = scene.bikeMarker.visible ? ride.bike : null
    small.map.draw(ride.x, ride.z, view.heading, shift.navState, bike, mapMarks(shift, small.offer()))
  }

  function cut(): void {
    roomCamera.snap()
    cameras[prefs.view].ready = false
  }

  /** The rider first: the room takes along whatever is in it. */
  function leave(): void {
    scene.carry(scene.scene)
    // On the street there is no view to destroy, so destroy() can call leave() in either place.
    room?.view.destroy()
    room = null
    cut()
  }

  return {
    get night() {
      return scene.night
    },
    cut,
    leave,
    stats: () => ({ ...gl.info.render, ...gl.info.memory }),
    heading: () => (room ? roomCamera : cameras[prefs.view]).heading,
    resetLook: () => cameras[prefs.view].reset(),
    turn: (dx, dy) => room || cameras[prefs.view].turn(dx, dy),
    keepAside(pixels) {
      roomCamera.aside = pixels
    },
    placeBag: door => scene.placeBag(door),
    holdBag(held) {
      scene.holdBag = held
    },
    showMap(canvas, offer) {
      small = { map: new DeliveryMinimap(canvas, map), offer }
    },

    enter({ layout, walker }) {
      room = { walker, view: new DeliveryInteriorView(layout), camera: roomCamera }
      scene.carry(room.view.scene)
      cut()
    },

    draw(dt, running) {
      const { inside, handling, lift, stage } = shift
      const reduced = stage.reducedMotion()
      scene.epoch = renderer.prepareEpoch
      // The shift's state and the room must agree: if either is absent, the street is drawn.
      if (!inside || !room) return drawStreet(dt, running, reduced)
      const goal = insideGoal(inside)
      roomCamera.update(inside.walker, inside.layout, dt, reduced, goal)
      // While something is handled or lifted the room's view gets no goal, though the camera above
      // still does.
      room.view.update(handling || lift ? null : goal, dt, reduced)
      scene.renderInside(room, gl, dt, reduced)
    },

    resize(width, height) {
      // A missing ratio counts as 1, and a dense screen is capped: 3 under a maxDpr of 2 gives 2.
      const size = [width, height, Math.min(devicePixelRatio || 1, renderer.maxDpr)] as const
      if (sized !== size.join()) gl.setDrawingBufferSize(...size)
      sized = size.join()
      isUpright = height > width
      for (const camera of [cameras.first, cameras.chase, roomCamera]) camera.resize(width, height)
    },

    photo() {
      try {
        // The poster is shot in the street, so indoors the rider is borrowed for it; the finally
        // block returns him to his room even when the shot throws.
        scene.carry(scene.scene)
        return posterShot(gl, scene, ride)
      } finally {
        if (room) scene.carry(room.view.scene)
      }
    },

    destroy() {
      leave()
      scene.destroy()
      // The WebGL renderer belongs to the game and stays, so only its cached render lists are
      // dropped.
      gl.renderLists.dispose()
    },
  }
}

/** With no visit, the district is built for this one picture. */
export function photoOfSave({ data, renderer }: Game): HTMLCanvasElement {
  const scene = new Scene(world().map)
  try {
    scene.setLook(look(data.career.delivery))
    scene.setSky(12, false)
    return posterShot(renderer.gl, scene, savedRide(data))
  } finally {
    scene.destroy()
  }
}
