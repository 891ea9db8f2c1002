/*
 * Runs the renderer on a stage page with a fixed seed, without the rest of the game, and measures
 * rather than compares pictures. Each test waits for daylight before it draws. Checked are the row
 * of the horizon, the cost of each quality level, the memory over a long drive, and the shader
 * programs before and after sudden events and a lost context.
 */
import { expect, test } from './test'

const STAGE = 'tools/stage.html?street#seed=3'

test('a level road meets the sky on the row that the cockpit asks for', async ({ game }) => {
  await game.open(STAGE)
  await game.until(street => street.renderer.daylight)
  for (const [W, H, hz, f] of [
    [320, 568, 190, 400],
    [568, 320, 140, 420],
  ]) {
    const row = await game.read(
      ({ renderer, sim }, [W, H, hz, f]) => {
        renderer.resize(W, H, 1, { hz, f })
        renderer.render(sim)
        const { cam } = renderer
        const far = cam.position.clone()
        // A point this far away at the camera's own height lies on the horizon, whichever way the
        // camera is turned.
        far.x += 1e5 * Math.sin(-cam.rotation.y)
        far.z -= 1e5 * Math.cos(cam.rotation.y)
        // From the projected range of 1 to -1 to rows counted from the top: with a height of 568,
        // a projected 0.331 gives 0.669 * 284, about row 190.
        return ((1 - far.project(cam).y) * H) / 2
      },
      [W, H, hz, f] as number[],
    )
    expect(Math.abs(row - hz!)).toBeLessThan(1)
  }
})

test('every quality level draws, and a long drive keeps no street that is gone', async ({ game }) => {
  await game.open(STAGE)
  await game.until(street => street.renderer.daylight)
  const kept = await game.read(({ renderer, sim }) => {
    renderer.resize(160, 120, 1, { hz: 50, f: 120 })
    const drawn: number[] = []
    for (let level = 0; level < 6; level++) {
      renderer.setLevel(level)
      renderer.render(sim)
      drawn.push(renderer.gl.info.render.triangles)
    }
    // The simplest level is enough for the way.
    const memory: number[] = []
    // Each stretch gives its own peak. If gone streets were kept, the peaks would rise from
    // stretch to stretch.
    for (const end of [1500, 3000, 4500, 6000]) {
      let most = 0
      for (; sim.p.z < end; sim.p.z += 20) {
        const it = sim.world.inInter(sim.p.z, 0)
        // A junction without a direction gets one before the car is there: left for odd ids, right
        // for even ones.
        if (it && !it.dir) sim.world.turn(it, it.id % 2 ? 'L' : 'R')
        sim.world.trim(sim.p.z)
        renderer.render(sim)
        most = Math.max(most, renderer.gl.info.memory.geometries)
      }
      memory.push(most)
    }
    return { drawn, memory, textures: renderer.gl.info.memory.textures }
  })
  expect(kept.drawn[5]).toBeLessThan(kept.drawn[0])
  expect(Math.min(...kept.drawn)).toBeGreaterThan(1000)
  // The last peak may differ a little with the scenery: 400 at first allows anything below 520.
  expect(kept.memory[3]).toBeLessThan(1.3 * kept.memory[0])
})

test('a prepared drive compiles nothing when a pin, a sign, a barrier or a flash appears, nor after a lost picture', async ({
  game,
}) => {
  await game.open(STAGE)
  await game.until(street => street.renderer.daylight)
  const compiled = await game.read(async ({ renderer, sim }) => {
    const programs = () => renderer.gl.info.programs.length
    const it = sim.world.nextInter(sim.p.z)
    // Everything that can turn up in a drive is put into one frame, 70 before the stop line. One
    // render is then enough to reveal a shader that was not prepared.
    const appear = () => {
      const z = it.zStop - 70
      const place = { x: it.IF.x, y: it.IF.y, z: it.IF.z, zr: z + 30 }
      sim.p.z = z
      Object.assign(sim, {
        marker: { kind: 'pax' },
        pinPos: () => place,
        nextTurn: () => ({ it, dir: 'L', d: 70 }),
        toll: { z: z + 30, lift: [], done: false },
        race: { state: 'go', finish: z + 50 },
        flashT: 0.3,
        aheadCar: () => ({ z: z + 20, x: 0 }),
      })
      renderer.render(sim)
    }
    await renderer.prepare({ career: 'taxi' })
    // Taken after `prepare`, so the difference must be 0.
    const before = programs()
    appear()
    const first = programs() - before

    const wait = (isSo: () => boolean) =>
      new Promise<void>(resolve => {
        const look = () => (isSo() ? resolve() : void setTimeout(look, 50))
        look()
      })
    // The loss is reported later, hence the wait. Drawing while the context is gone must not
    // throw.
    renderer.gl.forceContextLoss()
    await wait(() => renderer.lost)
    renderer.render(sim)
    renderer.gl.forceContextRestore()
    // It is not enough that the context is back; what was prepared before the loss has to be
    // prepared again.
    await wait(() => !renderer.lost && renderer.prepared({ career: 'taxi' }))
    renderer.render(sim)
    return [first, renderer.gl.info.render.triangles > 1000]
  })
  expect(compiled).toEqual([0, true])
})
