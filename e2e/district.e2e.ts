/*
 * Runs the rider's district on its own stage and looks at what it does to the graphics context.
 * `openDistrict` loads the stage, and the tests then work inside the page through the global
 * `rider`, since scenes and renderer cannot be passed out of it. They compare a state with an
 * earlier one from the same page: resource counts, compiled programs or pixels. The first picture
 * or visit therefore has to come before the change that is tested.
 */
import { openDistrict } from './district'
import { expect, test } from './test'

test('five visits to the district leave no more behind than one', async ({ game }) => {
  await openDistrict(game)
  const left = await game.page.evaluate(() =>
    Array.from({ length: 5 }, () => {
      const { scene, draw, visit } = rider.start({ hour: 22, rain: true })
      draw()
      visit('a', 'corridor')
      scene.destroy()
      // Destroying twice must do no harm; whatever it freed a second time would show in the
      // counts.
      scene.destroy()
      const { memory, programs } = rider.gl.info
      return { ...memory, programs: programs!.length }
    }),
  )
  // Compares with the first visit and not with zero: what stays after one visit is accepted,
  // growth from visit to visit is not.
  expect(left).toEqual(Array(5).fill(left[0]))
})

test('dusk, rain, the mirrors and the first door compile no shader', async ({ game }) => {
  await openDistrict(game)
  const added = await game.page.evaluate(() => {
    const { scene, ride, pass, draw, visit } = rider.start({ chase: true })
    draw()
    // Taken after the first picture, so the programs that it needs do not count as added.
    const known = new Set(rider.gl.info.programs)
    const added = new Set<string>()
    const { render } = rider.gl
    // Looks after every single render, because a program could be compiled for one pass and be
    // gone again by the end. The cache keys make a failure tell which program it was.
    rider.gl.render = (root, camera) => {
      render.call(rider.gl, root, camera)
      for (const program of rider.gl.info.programs!) if (!known.has(program)) added.add(program.cacheKey)
    }
    scene.setSky(22, true)
    scene.firstPerson = true
    draw()
    ride.dismount()
    pass(3, { y: -1 })
    draw()
    visit('a', 'lobby')
    return [...added]
  })
  expect(added).toEqual([])
})

test('the district is whole again after its graphics context was lost', async ({ game }) => {
  await openDistrict(game)
  const { colors, changed } = await game.page.evaluate(async () => {
    const { gl, start } = rider
    const { scene, ride, view, pass } = start({})
    const context = gl.getContext()
    function picture(): Uint32Array {
      scene.render(ride, gl, view.camera, 0, true)
      const { drawingBufferWidth: w, drawingBufferHeight: h } = context
      const bytes = new Uint8Array(4 * w * h)
      // Read in the same task as the drawing: once the browser has shown the picture, the buffer
      // may be cleared.
      context.readPixels(0, 0, w, h, context.RGBA, context.UNSIGNED_BYTE, bytes)
      // Four bytes become one number per pixel, so colours can be counted in a set and pixels
      // compared by index.
      return new Uint32Array(bytes.buffer)
    }
    // The timeout lets the other listeners of the event finish first. Listening after the call
    // that causes the loss is early enough, as the event is fired in a later task.
    const after = (event: string) => new Promise(done => gl.domElement.addEventListener(event, () => setTimeout(done)))
    pass(0.5)
    const before = picture()
    gl.forceContextLoss()
    await after('webglcontextlost')
    gl.forceContextRestore()
    await after('webglcontextrestored')
    scene.epoch++
    return { colors: new Set(before).size, changed: picture().filter((pixel, i) => pixel !== before[i]).length }
  })
  // Two blank pictures would be equal as well; many colours prove that there was something to
  // compare.
  expect(colors).toBeGreaterThan(100)
  expect(changed).toBe(0)
})
