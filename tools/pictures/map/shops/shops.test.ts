/*
 * Checks two picture sheets against the functions that draw their cells: both must hold the same
 * keys, no two drawings may share a shape, and the cells must lie inside the picture without
 * overlap.
 */
import { expect, test } from 'vitest'
import { cellOf } from '../../../../src/render/look/sheet'
import { SIGN_SHEET } from '../../../../src/render/map-pictures/sign-cells'
import { STORE_SHEET } from '../../../../src/render/map-pictures/storefront-cells'
import { SIGN_DRAWINGS, STORE_DRAWINGS } from '../pictures'

test.each([
  ['signs', SIGN_SHEET, SIGN_DRAWINGS],
  ['storefronts', STORE_SHEET, STORE_DRAWINGS],
])('%s: every cell lies apart in the picture, and is no other one in new colours or words', (_, sheet, drawings) => {
  const keys = Object.keys(sheet.places)
  expect(Object.keys(drawings).sort()).toEqual([...keys].sort())
  // Drawings that differ just in hex colours, clip numbers or text become equal here, so the set
  // shrinks.
  const shapes = Object.values(drawings).map(draw => draw().replace(/#\w+|clip\d+|<text.*?<\/text>/g, ''))
  expect(new Set(shapes).size).toBe(keys.length)
  const cells = keys.map(key => cellOf(sheet, key)!)
  for (const [u, v, w, h] of cells) {
    expect(u > 0 && v > 0 && u + w < 1 && v + h < 1).toBe(true)
    // Touching edges pass, as the comparisons are strict; the one match is the cell itself.
    expect(cells.filter(([x, y, dx, dy]) => x < u + w && u < x + dx && y < v + h && v < y + dy)).toHaveLength(1)
  }
})
