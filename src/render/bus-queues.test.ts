/*
 * Fills the queues of one bus stop on a straight road and reads back from the instance matrices
 * who stands where.
 */
import { type InstancedMesh, MeshBasicMaterial, Scene } from 'three'
import { expect, test, vi } from 'vitest'
import { StraightWorld } from '../sim/test-drive.fixture'
import { BusQueues } from './bus-queues'
import type { SceneObject } from './scene-object'

vi.mock('./look/materials', () => ({ materials: () => ({ base: new MeshBasicMaterial() }) }))

/** The looks of those who wait, from the head of the queue, in a renderer that has seen nothing before. */
function queue(waiting: number, boardCursor: number, stop = 100): number[] {
  const world = Object.assign(new StraightWorld(1), { busStops: [{ index: 0, name: '', z: stop, edgeU: 5.25 }] })
  const run = { runId: 'run-7', stations: [{ boardCursor }] }
  const queues = new BusQueues(new Scene())
  queues.update({ world, p: { z: 30 }, run, busWaitingCount: () => waiting } as unknown as SceneObject)
  // Each child is the batch of one look, so its place among the children is the look; element 14
  // of a matrix is its z.
  return (queues.group.children as InstancedMesh[])
    .flatMap(({ count, instanceMatrix }, look) =>
      Array.from({ length: count }, (_, i) => ({ look, z: instanceMatrix.array[16 * i + 14] })),
    )
    .sort((a, b) => a.z - b.z)
    .map(({ look }) => look)
}

test('passengers keep their looks as the queue moves up, and after a reload', () => {
  const before = queue(5, 0)
  expect(new Set(before).size).toBe(5)
  // Two have boarded, so the first in the queue is now passenger 0 + 2, who was third before.
  expect(queue(3, 2)).toEqual(before.slice(2))
})

test('a long queue shows eight, and a stop far ahead nobody', () => {
  // The player is at 30 and sees stops up to 30 + 180 = 210, so 220 is too far.
  expect([queue(20, 0).length, queue(5, 0, 220).length]).toEqual([8, 0])
})
