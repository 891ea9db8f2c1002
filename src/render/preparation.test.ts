/*
 * Drives `Preparation` with a fake renderer whose clock moves only when something is made, so the
 * pictures that a preparation takes can be counted. Steps handed to `afterFrame` pile up in
 * `steps`, and none runs until `drawAll` takes it out. The tests share this stage and overwrite
 * its `lost`, `make` or `compileAsync` to play a lost context or a slow compilation.
 */
import { PerspectiveCamera, Scene, Texture } from 'three'
import { expect, test } from 'vitest'
import { Preparation, type PreparationStage } from './preparation'
import { sceneKeys } from './scene-resources'

/** @param cost ms that it takes to make a thing */
function stage(cost = 24) {
  let time = 0
  const steps: (() => void)[] = []
  const made: string[] = []
  const warmed: Texture[] = []
  const it = {
    lost: false,
    scene: new Scene(),
    cam: new PerspectiveCamera(),
    gl: {
      info: { programs: [] },
      initTexture: (texture: Texture) => warmed.push(texture),
      compileAsync: async () => {},
      getRenderTarget: () => null,
      getActiveCubeFace: () => 0,
      getActiveMipmapLevel: () => 0,
      setRenderTarget() {},
    },
    now: () => time,
    make(key: string) {
      made.push(key)
      time += cost
      // One fresh texture per key, so the length of `warmed` counts the things made ready.
      return { textures: [new Texture()] }
    },
    afterFrame: (step: () => void) => void steps.push(step),
  }
  const preparation = new Preparation(it as unknown as PreparationStage)
  /** Lets pictures pass until there is nothing left to do. Returns how many. */
  async function drawAll(most = 1000): Promise<number> {
    let frames = 0
    for (; steps.length && frames < most; frames++) {
      steps.shift()!()
      // The timeout lets the step's promises settle, so a follow-up step is in `steps` before the
      // loop looks again.
      await new Promise(resolve => setTimeout(resolve))
    }
    return frames
  }
  return { it, preparation, made, warmed, drawAll }
}

test.each([
  [24, 1],
  [6, 0.3],
])(
  'things that take %s ms need %s pictures each, and nothing is made twice for two who ask',
  async (cost, pictures) => {
    const { preparation, made, warmed, drawAll } = stage(cost)
    const taxi = preparation.prepare({ career: 'taxi' })
    const bus = preparation.prepare({ career: 'bus' })
    const all = new Set([...sceneKeys({ career: 'taxi' }), ...sceneKeys({ career: 'bus' })])
    // A gap is 24 ms. At 24 ms a thing fills it and is warmed in the next step, while the next one
    // is made; at 6 ms four are made per step, about 0.25 pictures each plus a remainder.
    expect((await drawAll()) / all.size).toBeCloseTo(pictures, 1)
    await Promise.all([taxi, bus])
    expect(made.toSorted()).toEqual([...all].sort())
    expect(warmed).toHaveLength(all.size)
    expect(preparation.prepared({ career: 'taxi' })).toBe(true)
    await preparation.prepare({ career: 'taxi' })
    expect(await drawAll()).toBe(0)
  },
)

test('a lost picture refuses everyone who waits; what was wanted last is made ready again after it', async () => {
  const { it, preparation, drawAll } = stage()
  const waiting = [preparation.prepare({}), preparation.prepare({ career: 'freight' })].map(wait =>
    wait.catch((error: Error) => error.message),
  )
  await drawAll(5)
  it.lost = true
  await drawAll()
  expect(await Promise.all(waiting)).toEqual(['画面恢复后请重试', '画面恢复后请重试'])
  // Refused at once, yet remembered as the last request, which `renew` queues again.
  await expect(preparation.prepare({})).rejects.toThrow('画面恢复后请重试')
  it.lost = false
  preparation.renew()
  expect(preparation.prepared({})).toBe(false)
  await drawAll()
  expect(preparation.prepared({})).toBe(true)
})

test('what is compiled while the picture is lost and back again is made ready all the same', async () => {
  const { it, preparation, drawAll } = stage()
  const compiling: (() => void)[] = []
  // This `make` leaves the clock alone, so a single step begins everything.
  Object.assign(it, { make: () => ({ objects: [new Scene()] }) })
  it.gl.compileAsync = () => new Promise(resolve => compiling.push(resolve))
  const taxi = preparation.prepare({ career: 'taxi' })
  const bus = preparation.prepare({ career: 'bus' })
  await drawAll()
  // The first step still awaits its compilation, so `renew` rebuilds the queue but schedules no
  // second step.
  preparation.renew()
  it.gl.compileAsync = async () => {}
  for (const done of compiling) done()
  // The old step sees another epoch, marks nothing warm and schedules anew; without this pause
  // `drawAll` would find no step.
  await new Promise(resolve => setTimeout(resolve))
  await drawAll()
  await Promise.all([taxi, bus])
  expect(preparation.prepared({ career: 'taxi' })).toBe(true)
})
