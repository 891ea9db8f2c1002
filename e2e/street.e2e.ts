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
        far.x += 1e5 * Math.sin(-cam.rotation.y)
        far.z -= 1e5 * Math.cos(cam.rotation.y)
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
    renderer.setLevel(0)
    const memory: number[] = []
    for (const end of [1500, 3000, 4500, 6000]) {
      let most = 0
      for (; sim.p.z < end; sim.p.z += 12) {
        const it = sim.world.inInter(sim.p.z, 0)
        if (it && !it.dir) sim.world.turn(it, it.id % 2 ? 'L' : 'R')
        sim.world.trim(sim.p.z)
        renderer.render(sim)
        most = Math.max(most, renderer.gl.info.memory.geometries)
      }
      memory.push(most)
    }
    return { drawn, memory, textures: renderer.gl.info.memory.textures }
  })
  expect(kept.drawn[5]).toBeLessThan(kept.drawn[0]!)
  expect(Math.min(...kept.drawn)).toBeGreaterThan(1000)
  expect(kept.memory[3]).toBeLessThan(1.3 * kept.memory[0]!)
})
