/*
 * Runs WaitingPassenger against a hand-made game state and reads the outcome off the scene: who is
 * visible, where they stand, which way they face. Each test builds its own street, changes G where
 * needed, then calls see(), which does one update. The passenger remembers the last picture, so a
 * boarding test has to let him wait first.
 */
import { MeshBasicMaterial, Scene, type SkinnedMesh, Vector3 } from 'three'
import { expect, test, vi } from 'vitest'
import type { SceneObject } from './scene-object'
import { straightRoad } from './street/roadside.fixture'
import { WaitingPassenger } from './waiting-passenger'

vi.mock('./look/materials', () => ({ materials: () => new Proxy({}, { get: () => new MeshBasicMaterial() }) }))

const mother = { name: '李女士', tail: '1234', tag: { id: 'kid' }, child: { sex: 'male' } }
const man = { name: '王先生', tail: '5678', tag: { id: '' } }

function street() {
  const scene = new Scene()
  const passenger = new WaitingPassenger(scene)
  const G = {
    world: straightRoad(),
    t: 0,
    marker: { kind: 'pax', z: 50, u: 6, col: '#3498db' },
    order: { pax: mother as object },
    /** 50 m before the passenger, in the right lane */
    playerPose: (out: object) => Object.assign(out, { x: 3.5, y: 0, z: 0, th: 0 }),
    turnBefore: () => null as object | null,
  }
  const see = () => {
    passenger.update(G as unknown as SceneObject, { x: 6, y: 0, z: -50, th: 0, zr: 50, pv: false })
    scene.updateMatrixWorld()
    // Children come in the order in which the constructor added them, so the figure precedes the
    // child.
    return scene.children.filter(({ visible }) => visible)
  }
  return { G, see }
}

test('a mother waits with her child: both on the sidewalk, looking at the car, one hand up', () => {
  const { see } = street()
  const [figure, child] = see()
  // The child's offset is -0.85 along the road and 0.46 across: 50 - 0.85 gives z -49.15, as z
  // falls along the road, and 6 + 0.46 gives x 6.46.
  expect(child.position.toArray()).toEqual([6.46, 0.15, expect.closeTo(-49.15)])
  for (const who of [figure, child]) {
    const ahead = new Vector3(0, 0, 1).applyQuaternion(who.quaternion)
    const toCar = new Vector3(3.5, 0.15, 0).sub(who.position).normalize()
    expect(ahead.dot(toCar)).toBeCloseTo(1)
  }
  const [body] = figure.children as SkinnedMesh[]
  const { position, skinWeight } = body.geometry.attributes
  const hand = Array.from({ length: position.count }, (_, i) => i).filter(i => skinWeight.getZ(i) === 1)
  const heights = hand.map(i => body.getVertexPosition(i, new Vector3()).y)
  expect(Math.min(...heights)).toBeGreaterThan(1.6)
})

test('once the car stands they walk to its rear door, in even steps, and are gone when it shuts', () => {
  const { G, see } = street()
  const order = Object.assign(G.order, { stage: 'pickup', timer: 0 })
  // The door then lies at x 4.9, z -41.4, about 8.67 m from the figure. To get there in 2.2 s
  // would take 3.9 m/s, so the pace is held at 3.5, which is 0.058 m a frame.
  G.playerPose = (out: object) => Object.assign(out, { x: 3.5, y: 0, z: -42, th: 0 })
  const [figure] = see()
  Object.assign(G, { marker: null })
  Object.assign(order, { stage: 'board', timer: 2.2 })
  const ways: number[] = []
  for (; order.timer > 0.02; order.timer -= 1 / 60) {
    const before = figure.position.clone()
    G.t += 1 / 60
    if (see().includes(figure)) ways.push(figure.position.distanceTo(before))
  }
  expect(Math.max(...ways)).toBeLessThan(0.06)
  expect(ways.length).toBeGreaterThan(100)
  expect(figure.position.z).toBeGreaterThan(-43)
  order.stage = 'ready'
  expect(see()).toEqual([])
})

test('nobody waits behind a turn, and the next order brings someone else', () => {
  const { G, see } = street()
  G.turnBefore = () => ({})
  expect(see()).toEqual([])
  G.turnBefore = () => null
  const geometry = () => (see()[0].children[0] as SkinnedMesh).geometry
  const first = geometry()
  expect(geometry()).toBe(first)
  G.order.pax = man
  expect(see()).toHaveLength(1)
  // Figures are kept by sex, age group and look, so the two passengers must differ in one of
  // these.
  expect(geometry()).not.toBe(first)
})
