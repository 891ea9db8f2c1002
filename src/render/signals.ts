// The lit lamp and the countdown of each signal ahead. The street draws pole, housing and board at the same places.
import {
  AdditiveBlending,
  type BufferGeometry,
  Group,
  Mesh,
  type PerspectiveCamera,
  type Scene,
  Sprite,
  SpriteMaterial,
  Vector3,
} from 'three'
import { clamp } from '../core/math'
import { C } from '../world/constants'
import type { Intersection, JunctionFrame } from '../world/junction'
import { ifPoint } from '../world/junction-shape'
import { light, lightLeft } from '../world/signals'
import { Buf, type Cell, ID, type Rgb, type Vec3, WHITE } from './geometry'
import { text } from './look/atlases/text-atlas'
import { materials } from './look/materials'
import { FEW, lighting } from './look/uniforms'
import type { SceneObject } from './scene-object'
import { disc, textQ } from './shapes'
import { signalHead as head, signalLayout } from './street/signs/signal-head'

/** Red, yellow, green, from left to right. */
const LAMPS = 'ryg'
const LIT: readonly Rgb[] = [
  [1, 0.12, 0.08],
  [1, 0.75, 0.05],
  [0.15, 1, 0.45],
]
const DARK: readonly Rgb[] = [
  [0.08, 0.015, 0.01],
  [0.08, 0.06, 0.01],
  [0.012, 0.07, 0.03],
]
const GLOW: readonly Rgb[] = [
  [1, 0.2, 0.15],
  [1, 0.8, 0.1],
  [0.2, 1, 0.5],
]
const DOT: readonly Rgb[] = [
  [1, 0.1, 0.06],
  [1, 0.72, 0.02],
  [0.1, 1, 0.42],
]

/** m, in the junction's frame: the pole on the far right */
const POLE_U = C.HALF + 0.8
const POLE_Y = 25.001
/** m of road before and behind the player in which signals are lit */
const AHEAD = 360
const BEHIND = 10
/** m from the camera at which a wet road begins to mirror the next of them, and over which it does so fully */
const MIRRORED = { from: 150, over: 60 }
/** of a sign's width, what a digit takes in its middle */
const DIGIT = 0.14

const lamp = new Vector3()
const mirrored = lighting.mirrored.value[FEW.lamps]

interface SignalHead {
  it: Intersection
  /** where it was placed: a turn gives its junction another frame */
  IF: JunctionFrame
  g: Group
  lens: BufferGeometry
  digits: BufferGeometry
  glow: Sprite
  dot: Sprite
  lamps: readonly Vec3[]
  /** light and second that it shows */
  key: string
  used: boolean
}

export class Signals {
  /** The mirrors hide `glow` and `dot`. */
  heads: SignalHead[] = []
  private readonly glows: SpriteMaterial[]
  private readonly dots: SpriteMaterial[]

  constructor(
    private readonly scene: Scene,
    private readonly cam: PerspectiveCamera,
  ) {
    const { glowTex, dotTex } = materials()
    const sprite = { transparent: true, depthWrite: false, fog: false }
    const tinted = ([r, g, b]: Rgb, material: SpriteMaterial) => {
      material.color.setRGB(r, g, b)
      return material
    }
    this.glows = GLOW.map(c => tinted(c, new SpriteMaterial({ ...sprite, map: glowTex, blending: AdditiveBlending })))
    this.dots = DOT.map(c => tinted(c, new SpriteMaterial({ ...sprite, map: dotTex })))
  }

  /** A signal that stands nowhere, to make the first one ready. */
  sample(): Group {
    return createHead({} as Intersection, this.glows[0], this.dots[0]).g
  }

  /**
   * @param pixel m that a page pixel covers at 1 m from the camera
   * @param lampN how far lamps are lit, 0 to 1
   */
  update({ world, p, t }: SceneObject, pixel: number, lampN: number): void {
    for (const glow of this.glows) glow.opacity = 0.55 + 0.45 * lampN
    for (const known of this.heads) known.used = false
    mirrored.w = 0
    for (const it of world.inters) {
      if (it.zEnd < p.z - BEHIND || it.zStop > p.z + AHEAD) continue
      const signal = this.headOf(it)
      signal.used = true
      show(signal, light(it, t), Math.ceil(lightLeft(it, t)), this.glows, this.dots)
      this.resize(signal, pixel)
      this.mirror(signal)
    }
    if (this.heads.every(known => known.used)) return
    for (const { g, lens, digits } of this.heads.filter(known => !known.used)) {
      this.scene.remove(g)
      lens.dispose()
      digits.dispose()
    }
    this.heads = this.heads.filter(known => known.used)
  }

  /** A lit lamp keeps some pixels on the screen, however far away. */
  private resize({ g, glow, dot }: SignalHead, pixel: number): void {
    const d = g.position.distanceTo(this.cam.position)
    const size = Math.max(4, 12 - 0.07 * Math.max(0, d - 180)) * d * pixel
    dot.scale.setScalar(Math.max(2.6 * head.r, size))
    glow.scale.setScalar(Math.max(3.4, 2.6 * size))
  }

  /** For the wet road: the nearest before the camera. */
  private mirror({ g, glow }: SignalHead): void {
    const { from, over } = MIRRORED
    const near = clamp((from - g.position.distanceTo(this.cam.position)) / over, 0, 1)
    if (near <= mirrored.w) return
    lamp.copy(glow.position).applyEuler(g.rotation).add(g.position)
    mirrored.set(lamp.x, lamp.y, lamp.z, near)
    lighting.signalLight.value.copy(glow.material.color)
  }

  /** By the junction itself: a new road counts its ids from the start again. */
  private headOf(it: Intersection): SignalHead {
    let signal = this.heads.find(known => known.it === it)
    if (!signal) {
      signal = createHead(it, this.glows[0], this.dots[0])
      this.scene.add(signal.g)
      this.heads.push(signal)
    } else if (signal.IF === it.IF) return signal
    signal.IF = it.IF
    const { x, z } = ifPoint(it.IF, POLE_U, POLE_Y)
    signal.g.position.set(x, it.IF.y, z)
    signal.g.rotation.y = -it.IF.th
    return signal
  }
}

function createHead(it: Intersection, glowMaterial: SpriteMaterial, dotMaterial: SpriteMaterial): SignalHead {
  const { headX, cdX } = signalLayout(POLE_U)
  const lamps = [-1, 0, 1].map((k): Vec3 => [headX + k * head.gap, head.ly, 0.6])
  const lenses = new Buf()
  for (const [x, y] of lamps) disc(lenses, ID, x, y, 0.255, head.r, 14, WHITE)
  const board = new Buf('t')
  const all: Cell = [0, 0, 1, 1]
  const [y0, y1, z] = [head.y0 + 0.08, head.y1 - 0.08, 0.225]
  textQ(board, ID, all, cdX - head.cw + 0.07, cdX, y0, y1, z, WHITE)
  textQ(board, ID, all, cdX, cdX + head.cw - 0.07, y0, y1, z, WHITE)
  const lens = lenses.geom()!
  const digits = board.geom()!
  const glow = new Sprite(glowMaterial)
  const dot = new Sprite(dotMaterial)
  // The dot lies over the glow and keeps its colour.
  glow.renderOrder = 2
  dot.renderOrder = 3
  const { lens: lensMaterial, sigText } = materials()
  const g = new Group()
  g.add(new Mesh(lens, lensMaterial), new Mesh(digits, sigText), glow, dot)
  return { it, IF: {} as JunctionFrame, g, lens, digits, glow, dot, lamps, key: '', used: true }
}

function show(
  signal: SignalHead,
  state: string,
  left: number,
  glows: readonly SpriteMaterial[],
  dots: readonly SpriteMaterial[],
): void {
  const key = state + left
  if (signal.key === key) return
  signal.key = key
  const { it, lens, digits, glow, dot, lamps } = signal
  const lit = LAMPS.indexOf(state)
  paint(lens, k => (k === lit ? LIT : DARK)[k])
  paint(digits, () => LIT[lit])
  const isBlank = !!it.allGreen
  writeDigit(digits, 0, isBlank || left < 10 ? ' ' : String(Math.floor(left / 10) % 10))
  writeDigit(digits, 1, isBlank ? ' ' : String(left % 10))
  glow.material = glows[lit]
  dot.material = dots[lit]
  glow.position.set(...lamps[lit])
  dot.position.set(...lamps[lit])
}

/** Colours the vertices in thirds: one for each lamp. */
function paint({ attributes: { color } }: BufferGeometry, colorOf: (third: number) => Rgb): void {
  for (let i = 0; i < color.count; i++) color.setXYZ(i, ...colorOf(Math.floor((3 * i) / color.count)))
  color.needsUpdate = true
}

function writeDigit({ attributes: { uv } }: BufferGeometry, place: number, digit: string): void {
  const cell = text.cell(digit) ?? text.cell(' ')
  if (!cell) return
  const [l, bottom, width, height, share = 1] = cell
  const shown = (DIGIT * width) / share
  const left = l + (width - shown) / 2
  const right = left + shown
  const top = bottom + height
  const corners = [left, bottom, right, bottom, right, top, left, bottom, right, top, left, top]
  corners.forEach((value, i) => {
    uv.array[12 * place + i] = value
  })
  uv.needsUpdate = true
}
