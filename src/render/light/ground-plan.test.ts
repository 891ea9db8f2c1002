import { DataUtils, Group, PerspectiveCamera, type Texture, type Vector2 } from 'three'
import { expect, test } from 'vitest'
import { Fr } from '../geometry'
import { lighting } from '../look/uniforms'
import { finishAt } from './finish'
import { GroundPlan, PLAN_M } from './ground-plan'
import { type Marked, mark, markRound } from './marks'
import { GROUND, LIGHT, SHADE, TEXEL, TILE } from './tile'

const SIZE = PLAN_M / TEXEL
const clear = (hour: number) => finishAt(hour, { night: 0, gloom: 0, snow: 0 }).shadows

/** A street 7 m above the sea, far from the origin: a house east of it, and a lamp. `at` reads what the card was sent. */
function street(heading = 0) {
  // Far out and negative, so that reading and painting both depend on the wrap at the picture's
  // edges.
  const origin = [-1000, 7, -3000] as const
  const chunk: Marked = { O: origin, marks: [] }
  const F = Fr([0, 0, 0], Math.cos(heading), Math.sin(heading))
  mark(chunk, 'block', F, 10, 22, 15, 12)
  markRound(chunk, 'lamp', F, 0, 8.7, -4)
  const scene = new Group().add(Object.assign(new Group(), { userData: { marks: chunk.marks } }))
  const camera = new PerspectiveCamera()
  camera.position.set(origin[0], 8, origin[2] + 30)

  const card = new Uint16Array(4 * SIZE * SIZE)
  let sent = 0
  const gl = {
    copyTextureToTexture(tile: Texture, _to: Texture, _region: unknown, { x, y }: Vector2) {
      const { data } = tile.image as { data: Uint16Array }
      for (let row = 0; row < TILE; row++) {
        card.set(data.subarray(4 * TILE * row, 4 * TILE * (row + 1)), 4 * ((y + row) * SIZE + x))
      }
      sent++
    },
  }
  const plan = new GroundPlan()
  // The mask wraps negative numbers too, but only works while SIZE is a power of two.
  const texel = (metres: number) => Math.floor(metres / TEXEL) & (SIZE - 1)
  return {
    plan,
    scene,
    camera,
    /** Returns the tiles that it took. */
    draw(hour: number, pictures = 1): number {
      sent = 0
      for (let i = 0; i < pictures; i++) plan.update(gl, scene, camera, clear(hour))
      return sent
    },
    at: (channel: number, u: number) =>
      DataUtils.fromHalfFloat(card[4 * (texel(origin[2] + u * F.rz) * SIZE + texel(origin[0] + u * F.rx)) + channel]),
  }
}

test.each([0, 0.08, -0.3])(
  'a house shades the side away from the sun, further in the morning (heading %f)',
  heading => {
    const { draw, at } = street(heading)
    const shaded = () => [3.5, 7, 25].map(u => at(SHADE, u) > 0)
    draw(7)
    expect(shaded()).toEqual([true, true, false])
    // Nothing is missing now, only out of date, and that is repainted one tile a picture: 64
    // pictures for 64 tiles.
    draw(12, 64)
    expect(shaded()).toEqual([false, true, false])
    draw(17, 64)
    expect(shaded()).toEqual([false, false, true])
    expect(at(GROUND, 0)).toBeCloseTo(7, 1)
  },
)

test('a lamp that two pieces of street bring shines once, and goes with them', () => {
  const { draw, at, scene } = street()
  const [group] = scene.children
  // A new array with the same marks, as a second piece of street would bring them.
  scene.add(Object.assign(new Group(), { userData: { marks: [...group.userData.marks] } }))
  draw(22)
  expect([at(LIGHT, -4), at(LIGHT, 20)]).toEqual([expect.closeTo(1, 1), 0])
  expect(lighting.mirrored.value.filter(lamp => lamp.w > 0)).toHaveLength(1)
  scene.clear()
  draw(22, 64)
  expect(at(LIGHT, -4)).toBe(0)
})

test('a drive paints little for each picture, a standing car nothing, and a jump or a lost context all at once', () => {
  const { draw, camera, plan, at } = street()
  expect(draw(9)).toBe(64)
  expect(draw(9, 10)).toBe(0)
  for (let metres = 0; metres < 300; metres++) {
    camera.position.z--
    // A new edge of eight tiles is no jump, so it is painted two at a time.
    expect(draw(9)).toBeLessThanOrEqual(2)
  }
  // The lamp's texel now holds another stretch of road.
  expect(at(LIGHT, -4)).toBe(0)
  camera.position.z += 300
  expect(draw(9)).toBe(64)
  expect(at(LIGHT, -4)).toBeGreaterThan(0.9)
  plan.forget()
  expect(draw(9)).toBe(64)
})
