/*
 * Checks the SVG text of the icons: gradient ids across the whole table, the empty result for
 * unknown ids, and the number formats of the shape helpers.
 */
import { expect, test } from 'vitest'
import { hic, hsvg, type IconId } from './draw'
import { HI_GEAR, isparkle, istar } from './shapes'
import { HICON } from './table'

const ids = (svg: string) => [...svg.matchAll(/ id="([^"]+)"/g)].map(m => m[1])
const uses = (svg: string) => [...svg.matchAll(/url\(#([^)]+)\)/g)].map(m => m[1])

test('two copies of an icon stand on one page with colours of their own', () => {
  const seen = new Set<string>()
  for (const id of [...Object.keys(HICON), ...Object.keys(HICON)] as IconId[]) {
    const svg = hic(id)
    expect(svg, id).not.toMatch(/@|undefined|NaN|<filter/)
    const own = ids(svg)
    // Every gradient is used, and every use finds its gradient in the same copy.
    expect([...new Set(uses(svg))].sort(), id).toEqual([...own].sort())
    // The set outlives both rounds through the table, so a second copy that repeated an id of the
    // first would fail here.
    for (const gradient of own) {
      expect(seen.has(gradient!), gradient).toBe(false)
      seen.add(gradient!)
    }
  }
})

// Every plain object inherits "constructor", so a bare index into the table would find a function.
test('an id without a picture, or the name of a built-in property, gives an empty plate', () => {
  expect(hic('nothing')).toBe('')
  expect(hic('constructor')).toBe('')
})

// The star keeps a trailing zero (24.0), the sparkle drops it (24).
test('shapes write their numbers in their own way', () => {
  expect(istar(24, 24, 10)).toMatch(/^M24\.0 14\.0L/)
  expect(isparkle(24, 24, 8.6)).toMatch(/^M24 15\.4Q25\.5 22\.5 32\.6 24Q/)
  expect(HI_GEAR).toMatch(/^M21\.1 10\.7L21\.7 5\.9L26\.3 5\.9L26\.9 10\.7L/)
  expect(hsvg('')).toContain('stroke-width="1.8"')
})
