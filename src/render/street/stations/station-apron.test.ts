/*
 * Builds the ground around a drive-in station, samples its colour on a fine grid and compares each
 * point with the station's areas, gathering all mismatches so that one failure shows the whole
 * pattern.
 */
import { expect, test } from 'vitest'
import { stationAreaOutside } from '../../../world/stations/space'
import { Chunk } from '../chunk'
import { roadOf, seenAt, triangles } from '../ground.fixture'
import { driveIn } from '../roadway/road-things.fixture'

test('what looks paved at a station is what can be driven on', () => {
  const st = driveIn(60, 'combo')
  const chunk = Object.assign(new Chunk([0, 0, 0]), { world: roadOf(24, { energyCityStation: st }) })
  const { z0, z1 } = st.bounds
  chunk.build(z0 / 5, z1 / 5)
  const ground = triangles(chunk.B)
  const wrong: string[] = []
  for (let z = z0 + 0.3; z < z1; z += 0.7) {
    for (let u = 5.4; u < 30; u += 0.37) {
      const color = seenAt(ground, u, -z)
      // A distance of 0 counts as inside, and lying in one area is enough.
      const isFree = st.areas.some(area => stationAreaOutside(area, z, u, 0) <= 0)
      if (isFree !== (color === 'gasG')) wrong.push(`${color} at ${z.toFixed(1)}, ${u.toFixed(2)}`)
    }
  }
  expect(wrong).toEqual([])
})
