/*
 * Checks the light's plain numbers by calling daylightAt, envAt, fogFar and daylightKey directly,
 * with no scene. Fixed values pin chosen hours, a sweep through the day looks for jumps and for
 * shares out of range, and comparisons hold the order of the fog distances and the steps of the
 * key.
 */
import { expect, test } from 'vitest'
import { type Daylight, daylightAt, daylightKey, envAt, fogFar } from './daylight'

// Dusk, traced: 18.4 lies 0.4 / 1.3 of the way from 18 to 19.3, so night is 0.2 + 0.5 * 0.308 =
// 0.354; twilight is at its peak of 1, and bandGlow is 1 - 0.054 / 0.7 = 0.923.
test.each([
  ['noon', [12], { night: 0, hemiI: 1.4, sunI: 2.62, fogNear0: 90, glow: 0, lampN: 0, stars: 0, cloudOpacity: 0.85 }],
  ['midnight', [0], { hemiI: 0.42, sunI: 0.12, fogNear0: 40, glow: 0.96, ptsOpacity: 0.95, stars: 0.7, moonUp: true }],
  [
    'a storm at noon',
    [12, 1, 1],
    { hemiI: 0.595, sunI: 0.057, lampN: 0.77, fogNear0: 22.5, glow: 0.24, sunShown: false },
  ],
  ['dusk', [18.4], { night: 0.354, bandGlow: 0.923, sunShown: true, moonUp: false }],
] as [string, [number, number?, number?], Partial<Daylight>][])('%s', (_, when, expected) => {
  const light = daylightAt(...when)
  for (const [name, value] of Object.entries(expected)) {
    const actual = light[name as keyof Daylight]
    if (typeof value === 'number') expect(actual, name).toBeCloseTo(value, 2)
    else expect(actual, name).toBe(value)
  }
})

test('the day runs on without a jump, in any weather', () => {
  const numbers = (value: unknown): number[] =>
    typeof value === 'number' ? [value] : typeof value === 'object' ? Object.values(value!).flatMap(numbers) : []
  for (const [gloom, storm] of [
    [0, 0],
    [0.5, 0],
    [1, 1],
  ]) {
    for (let minute = 0; minute < 1440; minute += 5) {
      const light = daylightAt(minute / 60, gloom, storm)
      expect(numbers(light).every(Number.isFinite)).toBe(true)
      for (const share of [
        light.night,
        light.glow,
        light.lampN,
        light.ptsOpacity,
        light.cloudOpacity,
        light.bandGlow,
      ]) {
        expect(share).toBeGreaterThanOrEqual(0)
        expect(share).toBeLessThanOrEqual(1)
      }
      // The last step, 23:55, is held against hour 24, which envAt wraps to 0, so the seam at
      // midnight is covered too.
      const soon = daylightAt(minute / 60 + 1 / 12, gloom, storm)
      for (const part of ['top', 'bot', 'fog'] as const) {
        light.env[part].forEach((c, i) => {
          expect(Math.abs(c - soon.env[part][i])).toBeLessThan(0.06)
        })
      }
      expect(fogFar(light, 140)).toBeGreaterThan(light.fogNear0)
    }
  }
  expect(envAt(-1)).toEqual(envAt(23))
  expect(envAt(24)).toEqual(envAt(0))
})

test('a storm closes in more than rain, and night more than day', () => {
  const reach = (...when: Parameters<typeof daylightAt>) => fogFar(daylightAt(...when), 140)
  // 700 * 140 / 150 by day; full gloom and storm leave 1 - 0.42 - 0.22 = 0.36 of it, 235.2.
  expect(reach(12)).toBeCloseTo(653.3, 1)
  expect(reach(12, 1, 1)).toBeCloseTo(235.2, 1)
  expect(reach(12)).toBeGreaterThan(reach(12, 0.8))
  expect(reach(12, 0.8)).toBeGreaterThan(reach(12, 0.8, 1))
  expect(reach(12)).toBeGreaterThan(reach(0))
})

test('the light is computed anew every five minutes or when the weather moves', () => {
  const at = daylightKey(10.01, 0.5, 0.4)
  // The same steps: 10.01 and 10.08 times 12 both floor to 120, 0.51 * 20 rounds to 10 and 0.45 *
  // 5 to 2. At 10.09 the hour reaches 121.
  expect(daylightKey(10.08, 0.51, 0.45)).toBe(at)
  for (const other of [daylightKey(10.09, 0.5, 0.4), daylightKey(10.01, 0.56, 0.4), daylightKey(10.01, 0.5, 0.6)]) {
    expect(other).not.toBe(at)
  }
})
