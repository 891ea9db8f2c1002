// The inside of a building, for one visit: its lobby and the customer's corridor.
import {
  BoxGeometry,
  Color,
  DirectionalLight,
  HemisphereLight,
  type Material,
  Mesh,
  MeshBasicMaterial,
  MeshLambertMaterial,
  PlaneGeometry,
  RepeatWrapping,
  Scene,
} from 'three'
import { centre, grown, type Point, type Rect, rect } from '../../../delivery/district/geometry'
import type { DeliveryInterior, FlatDoor, InteriorSpot, InteriorZone } from '../../../delivery/drive/interior'
import { type Finish, ModelBatch, turn, Y } from '../../actors/ebike/shape-kit'
import { BOTH_SIDES, painted, tex, type Vec3 } from '../../geometry'
import { Resources } from '../../resources'
import { flatRing } from '../flat-shapes'
import { LAMP_HEIGHT, lampLight, lampsOf, type WallLamp } from './interior-light'

/** m: walls, those on the camera's side, what stands on those of the hall, and a tile */
const TALL = 2.6
const LOW = 0.9
const BEAM = 1.7
const TILE = 0.6
/** m of floor and wall between two corners that have a light of their own */
const LIT = 0.5

/** Before the entrance, as far as one sees from there. */
const PAVEMENT = rect(-3, 11, -3, -0.2)

/**
 * By zone, the tile's colour first and the grout's second, the order in which tiles() unpacks
 * them.
 */
const FLOORS = { lobby: ['#e4ded2', '#cfc7b8'], corridor: ['#b9ab94', '#ad9f88'] }
const FLATS = {
  other: { leaf: '#8a6a52', plate: '#f4efe6', mat: '#5f5348' },
  target: { leaf: '#b8683a', plate: '#ffd36b', mat: '#7a4a36' },
}

/**
 * The constructor builds the whole interior from the layout and bakes the lamps into its vertex
 * colours. After that only the ring changes, through update(), so a change in the layout needs a
 * new view.
 */
export class DeliveryInteriorView {
  readonly scene = new Scene()
  /** The ring at the goal. */
  readonly marker: Mesh
  private readonly resources = new Resources()
  private readonly batch = new ModelBatch(this.resources, this.scene)
  private time = 0

  constructor(layout: DeliveryInterior) {
    const { scene, resources } = this
    const { floors, walls, props, elevator, stairs, exit, doors, spec } = layout
    const lamp = new DirectionalLight('#fff', 1.1)
    lamp.position.set(-3, 9, -5)
    scene.background = new Color('#28221b')
    scene.add(new HemisphereLight('#fff6e8', '#7d776c', 1.9), lamp)
    // What the floor throws back at the walls
    scene.add(new HemisphereLight('#000', '#fff6e8', 1.3))

    for (const floor of floors) this.ground(floor, 0, this.tiles(floor))
    // One centimetre below the floors, so that the two never share a plane and flicker where they
    // meet.
    this.ground(PAVEMENT, -0.01, '#a59c8d')
    for (const wall of walls) {
      this.slab(wall, 0, wall.low ? LOW : TALL, wall.low ? '#d9d1c3' : '#f1ebe0')
      // The skirting comes from a slightly grown rectangle, because faces flush with the wall's
      // own would fight with them for the same depth.
      if (!wall.low) this.slab(grown(wall, 0.01), 0, 0.12, '#8f8475')
      if (wall.id.startsWith('lobby') && !wall.low) this.beam(wall)
    }
    for (const prop of props) {
      if (prop.id === 'mailbox') this.mailbox(prop)
      if (prop.id === 'plant') this.plant(centre(prop))
    }
    this.batch.box([4, 0.01, 0.5], [1.8, 0.02, 0.9], '#8b7b69')
    if (elevator) this.liftDoor(elevator)
    this.stairDoor(stairs)
    // The exit is drawn as whichever door the spec names, apart from the lift and stairs that the
    // layout lists.
    if (spec.lift === 'elevator') this.liftDoor(exit)
    else this.stairDoor(exit)
    for (const door of doors) this.flatDoor(door, door.room === spec.room, layout.heading('corridor'))
    const lamps = lampsOf(layout)
    // Ceiling lamps have a normal of 0, 0 and get no fitting here, but they stay in the list and
    // still give light below.
    for (const lamp of lamps) if (lamp.nx || lamp.nz) this.lamp(lamp)
    // The batch has to be finished before the traversal, which lights just the meshes it finds in
    // the scene. lampLight reads raw vertex positions, so pieces must carry their place in their
    // geometry, not in a mesh transform. It multiplies colours in place: a second pass would apply
    // the light twice.
    this.batch.finish()
    scene.traverse(part => part instanceof Mesh && lampLight(part.geometry, lamps, walls))

    const ring = new MeshBasicMaterial({
      color: '#ffb347',
      opacity: 0.85,
      transparent: true,
      depthWrite: false,
      ...BOTH_SIDES,
    })
    this.marker = new Mesh(resources.keep(flatRing(0.32, 0.44, 28)), resources.keep(ring))
    this.marker.visible = false
    scene.add(this.marker)
  }

  update(goal: Point | null | undefined, dt: number, reduced: boolean): void {
    this.time += dt
    this.marker.visible = !!goal
    if (!goal) return
    // Swings between 0.92 and 1.08 about every 1.6 s. The clock also runs while there is no goal,
    // so the pulse doesn't restart with a new one.
    const size = reduced ? 1 : 1 + 0.08 * Math.sin(4 * this.time)
    // Just above the door mats.
    this.marker.position.set(goal.x, 0.025, goal.z)
    this.marker.scale.set(size, 1, size)
  }

  /** It empties its scene: the rider has to be carried out first. */
  destroy(): void {
    this.resources.dispose()
    this.scene.clear()
  }

  private ground(area: Rect, y: number, finish: Finish): void {
    const { x, z } = centre(area)
    const size = [area.x1 - area.x0, area.z1 - area.z0] as const
    // Light is kept per corner, so a large face needs corners in between or a lamp over its middle
    // would hardly show. A side of 3.2 m gives round(6.4) = 6 parts; one under 0.25 m would round
    // to 0 and is held at 1.
    const [w, d] = size.map(metres => Math.max(1, Math.round(metres / LIT)))
    this.batch.append(new PlaneGeometry(...size, w, d).rotateX(-Math.PI / 2).toNonIndexed(), [x, y, z], finish)
  }

  /** Above a wall of the hall, where the view ends. */
  private beam(wall: Rect): void {
    const { x, z } = centre(wall)
    this.batch.box([x, TALL + BEAM / 2, z], [wall.x1 - wall.x0, BEAM, wall.z1 - wall.z0], '#b39d80')
  }

  /**
   * A box over the area between two heights, split like the ground. A wall 2.6 m tall gets 5 parts
   * upwards, a skirting of 0.12 m just 1.
   */
  private slab(area: Rect, from: number, to: number, finish: Finish): void {
    const { x, z } = centre(area)
    const size = [area.x1 - area.x0, to - from, area.z1 - area.z0] as const
    const [w, h, d] = size.map(metres => Math.max(1, Math.round(metres / LIT)))
    this.batch.append(new BoxGeometry(...size, w, h, d).toNonIndexed(), [x, (from + to) / 2, z], finish)
  }

  private tiles({ zone, x0, x1, z0, z1 }: InteriorZone): Material {
    const [tile, grout] = FLOORS[zone]
    const picture = painted(64, 64, g => {
      g.fillStyle = grout
      // Grout shows only along two edges of the picture; the next repeat closes the other two,
      // which keeps the joints 2 pixels wide instead of 4.
      g.fillRect(0, 0, 64, 64)
      g.fillStyle = tile
      g.fillRect(2, 2, 62, 62)
    })
    const map = this.resources.keep(tex(picture))
    // Whole repeats only, so no tile is cut at the edge: 5 m / 0.6 = 8.33 becomes 8 tiles of 0.625
    // m. The repeat belongs to the texture, hence one texture for each floor.
    const count = (metres: number) => Math.max(1, Math.round(metres / TILE))
    map.wrapS = map.wrapT = RepeatWrapping
    map.repeat.set(count(x1 - x0), count(z1 - z0))
    // Without vertexColors the baked lamp light would not show on the tiles.
    return this.resources.keep(new MeshLambertMaterial({ map, vertexColors: true }))
  }

  /** @param shape its height over its width */
  private plate(text: string, shape: number, ground: string, ink: string): Material {
    const height = Math.round(256 * shape)
    const picture = painted(256, height, g => {
      g.fillStyle = ground
      g.fillRect(0, 0, 256, height)
      const font = `bold ${Math.round(0.62 * height)}px system-ui, "PingFang SC", sans-serif`
      Object.assign(g, { font, fillStyle: ink, textAlign: 'center', textBaseline: 'middle' })
      g.fillText(text, 128, height / 2 + 2)
    })
    // A basic material ignores the scene's lights and, without vertexColors, the baked ones too,
    // so the text stays equally bright everywhere.
    return this.resources.keep(
      new MeshBasicMaterial({ map: this.resources.keep(Object.assign(tex(picture), { anisotropy: 4 })) }),
    )
  }

  private mailbox(area: Rect): void {
    this.slab(area, 0, 1.3, '#7e8b98')
    for (const y of [0.3, 0.57, 0.84, 1.11]) {
      // The doors are 0.4 m wide at steps of 0.43 m, and reach 1.06 m to either side of the centre
      // whatever the area's size. They sit on the x1 side, which has to be the one facing the
      // room.
      for (const along of [-0.86, -0.43, 0, 0.43, 0.86]) {
        const z = centre(area).z + along
        this.batch.box([area.x1 + 0.01, y, z], [0.02, 0.22, 0.4], '#5d6874')
        this.batch.box([area.x1 + 0.02, y + 0.04, z], [0.01, 0.03, 0.22], '#c9d0d6')
      }
    }
  }

  private plant({ x, z }: Point): void {
    this.batch.box([x, 0.25, z], [0.56, 0.5, 0.56], '#9b6b4a')
    this.batch.round([x, 0.85, z], [0.7, 0.6, 0.7], 0.22, '#4f8a4a')
    this.batch.round([x - 0.05, 1.25, z + 0.05], [0.45, 0.4, 0.45], 0.16, '#5f9c55')
  }

  /** Draws boxes at a place on a wall: x along it, y up, z out into the room. */
  private onWall({ x, z }: Point, { nx, nz }: { nx: number; nz: number }) {
    // Along is (nz, -nx) and out is (nx, nz), so the normal must have length 1. With normal (1,
    // 0), along runs towards -z and out towards +x. Positions are box centres: half the depth goes
    // back towards the wall. A yaw of one's own turns the box but doesn't move it.
    return ([along, y, out]: Vec3, size: Vec3, finish: Finish, yaw = Math.atan2(nx, nz)) =>
      this.batch.box(
        [x + nz * along + nx * (out + 0.005), y, z - nx * along + nz * (out + 0.005)],
        size,
        finish,
        turn(Y, yaw),
      )
  }

  private lamp(lamp: WallLamp): void {
    const piece = this.onWall(lamp, lamp)
    piece([0, LAMP_HEIGHT, 0.02], [0.14, 0.34, 0.03], '#a98a5c')
    // Its front corners lie about 0.28 m from the point where lampLight puts the lamp, within
    // OFF_WALL, so they take the colour of a glowing shade.
    piece([0, LAMP_HEIGHT, 0.1], [0.2, 0.26, 0.13], '#fff3d6')
  }

  private flatDoor(door: FlatDoor, isTarget: boolean, view: number): void {
    const { leaf, plate, mat } = isTarget ? FLATS.target : FLATS.other
    const piece = this.onWall(door.wall, door)
    const number = this.plate(String(door.room), 0.48, plate, '#2b2b2b')
    piece([0, 1.1, 0.02], [1.12, 2.2, 0.06], '#6d5340')
    // Each layer has to end further out than the last to be seen: the frame at 0.055 m, the leaf
    // at 0.095 m, the number at 0.115 m.
    piece([0, 1.05, 0.06], [0.96, 2.1, 0.06], leaf)
    piece([0.34, 1.05, 0.1], [0.06, 0.2, 0.06], '#d9c79a')
    piece([0, 1.68, 0.1], [0.44, 0.21, 0.02], number)
    // This one faces the camera, which looks down the corridor.
    piece([0, 2.36, 0.295], [0.5, 0.24, 0.03], number, view + Math.PI)
    // Its top is at 0.02 m, and the goal's ring at 0.025 m has to stay above it.
    piece([0, 0.01, 0.295], [0.9, 0.02, 0.5], mat)
  }

  private liftDoor({ door }: InteriorSpot): void {
    const { w } = door
    const piece = this.onWall(door, door)
    piece([0, 1.2, 0.03], [w + 0.3, 2.4, 0.08], '#7b858d')
    // Each leaf is 2 cm narrower than half the door, which leaves a gap in the middle: with w = 1,
    // leaves of 0.48 m centred at ±0.25 m.
    for (const side of [-1, 1]) piece([(side * w) / 4, 1.05, 0.08], [w / 2 - 0.02, 2.1, 0.05], '#b9c2c8')
    piece([0, 2.28, 0.09], [0.5, 0.2, 0.02], this.plate('电梯', 0.4, '#1f2a33', '#9fe3ff'))
    piece([w / 2 + 0.32, 1.2, 0.05], [0.12, 0.26, 0.04], '#38424a')
  }

  private stairDoor({ door }: InteriorSpot): void {
    const piece = this.onWall(door, door)
    piece([0, 1.12, 0.02], [door.w + 0.2, 2.25, 0.06], '#5a6a5f')
    piece([0, 1.07, 0.06], [door.w, 2.15, 0.06], '#9fb1a3')
    piece([0, 2.38, 0.07], [0.5, 0.18, 0.02], this.plate('楼梯', 0.36, '#2f8f5b', '#fff'))
  }
}
