/*
 * Compares the recorded limit changes of generated roads with their segments, signs and school
 * zones; a last case places one sign by hand.
 */
import { expect, test } from 'vitest'
import { World } from './world'

/**
 * The tests over whole roads only read these, so they can share them. Each reaches at least
 * segment 1500, 7.5 km out.
 */
const worlds = Array.from({ length: 60 }, (_, seed) => {
  const w = new World(seed)
  w.ensure(1500)
  return w
})

test('every change of the limit is announced where it begins, with its sign', () => {
  const reasons = new Set<string>()
  for (const w of worlds) {
    const changes = w.segs.filter((s, i) => i && s.lim !== w.segs[i - 1].lim).map(s => [s.z, s.lim])
    expect(w.lims.map(l => [l.z, l.lim])).toEqual(changes)
    for (const { z, lim, why } of w.lims) {
      reasons.add(why)
      // Position over 5 is a list index only while nothing was trimmed from the front.
      const signs = w.segs[z / 5].sp.filter(o => o.t === 'sign')
      expect(signs.some(o => o.lim === lim)).toBe(true)
      if (why === 'old') expect(signs.some(o => o.plate === '老城区')).toBe(true)
      if (why === 'sch') expect(signs.some(o => o.plate === '学校区域')).toBe(true)
    }
  }
  expect(reasons).toEqual(new Set(['old', 'oldEnd', 'sch', 'schEnd']))
})

test('school zones are 300 to 400 m long and lie in residential streets', () => {
  let zones = 0
  for (const w of worlds) {
    for (const { z, why } of w.lims) {
      if (why !== 'sch') continue
      zones++
      const end = w.lims.find(l => l.why === 'schEnd' && l.z > z)!.z
      expect(end - z).toBeGreaterThanOrEqual(300)
      expect(end - z).toBeLessThanOrEqual(400)
      expect(w.segs.slice(z / 5, end / 5).every(s => s.sch && s.lim === 60 && s.dist === 1)).toBe(true)
      const next = w.nextInter(z)
      if (next) expect(end).toBeLessThanOrEqual(next.zStop - 40)
    }
  }
  // Without this count the checks above would also pass if no zone had been laid.
  expect(zones).toBeGreaterThan(20)
})

test('nobody stands where a sign goes', () => {
  const w = new World(1)
  const person = { t: 'ped', ci: 0, z: 52, u: 6.5 } as const
  // The post goes to z 52.5, u 6.15. The first person is 0.5 m and 0.35 m away, under 0.7 both
  // ways; the second is 1.85 m off sideways and stays.
  w.segAt(50)!.sp = [person, { ...person, u: 8 }]
  w.limSign(10, 60, '')
  expect(w.segAt(50)!.sp).toEqual([
    { ...person, u: 8 },
    { t: 'sign', u: 6.15, z: 52.5, lim: 60, plate: '' },
  ])
})
