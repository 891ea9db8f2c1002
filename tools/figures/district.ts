/*
 * Weighs the rider's view of the district in a page: draw calls, triangles, the script time of one
 * picture and the time to build the scene. For each place, lookAt serves a build, opens the
 * district in it and measures inside the browser. The rows of one place share a single promise, so
 * whichever is measured first starts the run and the others wait for its result.
 */
import { servePage } from '../../e2e/built-page'
import { openDistrict } from '../../e2e/district'
import type { GamePage } from '../../e2e/page'
import type { Figure } from '../figures'

/** At dinner, seen from behind: no mirror takes a picture. */
const PLACES = { 'at the start': undefined, 'in a food street': { x: 131.8, z: 200, yaw: Math.PI } }
const ROWS = {
  calls: ['draw calls', 'calls'],
  triangles: ['triangles', 'triangles'],
  script: ['script of a picture, median', 'ms'],
  building: ['scene built again', 'ms'],
} as const

async function lookAt(game: GamePage, from: (typeof PLACES)[keyof typeof PLACES]) {
  // A build of its own: with the stages in it, the game's files would be cut differently.
  const built = await servePage(['index.html', 'tools/stage.html'])
  const open = async (path = '') => void (await game.page.goto(new URL(path, built.url).href))
  await openDistrict({ ...game, open }).finally(built.close)
  return game.page.evaluate(from => {
    const { gl, start } = rider
    const script = { hour: 18.5, chase: true, from }
    // Built once and destroyed before the clock starts, so that the row holds the cost of building
    // again and not of first-time work.
    start(script).scene.destroy()
    const began = performance.now()
    const { pass, draw } = start(script)
    const building = performance.now() - began
    pass(1)
    draw()
    const { calls, triangles } = gl.info.render
    // The time of the script alone, without the card's.
    const context = gl.getContext()
    Object.assign(context, { drawArrays() {}, drawElements() {}, drawArraysInstanced() {}, clear() {} })
    const times = Array.from({ length: 300 }, () => {
      const before = performance.now()
      pass(1 / 60)
      draw()
      return performance.now() - before
    })
    // Sorted upwards, entry 150 of 300 has 150 pictures before it that were as quick or quicker,
    // so a few slow ones don't move it.
    return { calls, triangles, building, script: times.sort((a, b) => a - b)[150] }
  }, from)
}

export const districtFigures: Figure[] = Object.entries(PLACES).flatMap(([place, from]) => {
  let seen: ReturnType<typeof lookAt> | undefined
  return Object.entries(ROWS).map(([key, [name, unit]]) => ({
    name: `district: ${name}, ${place}`,
    unit,
    exact: true,
    async measure(newGame) {
      seen ??= newGame().then(game => lookAt(game, from))
      return (await seen)[key as keyof typeof ROWS]
    },
  }))
})
