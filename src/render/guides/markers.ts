// What navigation puts into the street: the pin at the target, the finish of a street race, and the sign of the next turn.
import { type CanvasTexture, type Scene, Sprite, SpriteMaterial } from 'three'
import { emptyFrame } from '../../world/frames'
import { labelTex } from '../look/textures'
import type { PinPlace, SceneObject } from '../scene-object'
import { type Picture, TurnSign } from './turn-sign'

const PINS = {
  pax: ['乘客', '#18b566'],
  dest: ['终点', '#2d7ff9'],
  chase: ['目标', '#e8382e'],
  bus: ['公交站', '#2d7ff9'],
  freight: ['装卸区', '#b88724'],
  finish: ['终点', '#111318'],
} as const

export type PinKind = keyof typeof PINS

/** m above the road: the pin, the one on the roof of a car, the finish */
const PIN_H = 3.2
const ROOF_H = 2.4
const FINISH_H = 4.5
/** m behind the player at which a pin goes */
const PASSED = 5

function pinKind({ freight, body, marker }: SceneObject): PinKind {
  if (freight) return 'freight'
  if (marker?.kind === 'pax' || marker?.kind === 'chase') return marker.kind
  return body ? 'bus' : 'dest'
}

/** Whether turns are left to take before the stop: only its pin is shown then. */
export const isBehindTurn = (G: SceneObject): boolean =>
  !!G.marker && G.marker.kind !== 'chase' && !!G.turnBefore?.(G.marker.z)

export class Markers {
  readonly pin: Sprite
  readonly flag: Sprite
  readonly turnSign: TurnSign
  /** where the pin stands while it is shown */
  target: PinPlace | null = null
  private readonly textures = new Map<PinKind, CanvasTexture>()
  private readonly place = { x: 0, y: 0, z: 0, th: 0, zr: 0, pv: false }
  private readonly frame = emptyFrame()

  constructor(scene: Scene, turnLabel: HTMLElement | null) {
    this.pin = pinSprite(0.064, this.texture('dest'))
    this.flag = pinSprite(0.07, this.texture('finish'))
    scene.add(this.pin, this.flag)
    this.turnSign = new TurnSign(scene, turnLabel)
  }

  texture(kind: PinKind): CanvasTexture {
    let texture = this.textures.get(kind)
    if (!texture) {
      texture = labelTex(PINS[kind][0], PINS[kind][1])
      this.textures.set(kind, texture)
    }
    return texture
  }

  /** @param view m of road in view */
  update(G: SceneObject, view: number, picture: Picture): void {
    this.placePin(G, view, picture.sinceStep)
    this.turnSign.update(G, picture)
    this.placeFlag(G, view)
  }

  private placePin(G: SceneObject, view: number, sinceStep: number): void {
    const { marker, p, cars } = G
    const at = (marker && G.pinPos?.(this.place, p.z + view)) || null
    this.pin.visible = !!at && at.zr > p.z - PASSED && at.zr < p.z + view
    this.target = this.pin.visible ? at : null
    if (!at || !this.pin.visible) return
    this.pin.position.set(at.x, at.y + PIN_H, at.z)
    if (marker?.kind === 'chase') {
      const way = sinceStep * (cars.find(({ target }) => target)?.v ?? 0)
      this.pin.position.set(at.x + way * Math.sin(at.th), at.y + ROOF_H, at.z - way * Math.cos(at.th))
    }
    this.pin.material.map = this.texture(pinKind(G))
  }

  private placeFlag({ race, p, world }: SceneObject, view: number): void {
    this.flag.visible = !!race && race.state !== 'done' && race.finish - p.z < view
    if (!race || !this.flag.visible) return
    const { x, y, z } = world.frame(race.finish, this.frame)
    this.flag.position.set(x, y + FINISH_H, z)
  }
}

/** As large on the screen at any distance, and visible through houses. */
function pinSprite(width: number, map: CanvasTexture): Sprite {
  const look = { map, transparent: true, depthTest: false, fog: false, sizeAttenuation: false }
  const pin = new Sprite(new SpriteMaterial(look))
  pin.center.set(0.5, 0)
  pin.scale.set(width, width * 1.25, 1)
  pin.renderOrder = 10
  pin.visible = false
  return pin
}
