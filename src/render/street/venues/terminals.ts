// Railway stations and airports: whole buildings that no other record stands for.
import { lin } from '../../geometry'
import { colors } from '../../look/colors'
import { XN, ZP } from '../../shapes'
import { E, type Site } from './venue-kit'

/**
 * Builds a station hall or an airport terminal out of plain boxes, all placed through the tools of
 * the given site. Glass, posts and names each sit slightly farther out than the wall behind them,
 * so these small offsets decide what covers what. One glazed front faces the road at the small u,
 * the other faces the approaching driver at the small z. The site has already mirrored its
 * positions for the left of the road.
 */
const HALL = lin('#e4e2dc')
const WAVES = [lin('#d5dade'), lin('#c9ced3')]
const RED = { road: lin('#a82924'), front: lin('#b32d27') }
const TERMINAL = lin('#dce1e3')

/** A hall under a roof in waves. */
export function rail(site: Site): void {
  const { v, spot, solid } = site
  const { glass, glassN, steel, white } = colors
  // The hall is at most 70 m long, from 38 m before the spot to 32 m beyond it, and keeps 6 m from
  // both ends of the plot.
  const a = Math.max(v.z0 + 6, spot - 38)
  const b = Math.min(v.z1 - 6, spot + 32)
  const [near, far] = [E + 18, E + 56]
  solid(a, b, near, far, 0, 15, HALL)
  solid(a + 2, b - 2, near - 0.05, near, 1.2, 11.6, glass, XN, glassN)
  const bays = Math.max(1, Math.round((b - a - 4) / 4))
  for (let i = 0; i <= bays; i++) {
    const z = a + 2 + ((b - a - 4) * i) / bays
    solid(z - 0.15, z + 0.15, near - 0.3, near, 1.2, 11.6, steel)
  }
  const slice = (b - a + 2) / 16
  for (let i = 0; i < 16; i++) {
    const z = a - 1 + i * slice
    // The absolute sine makes two humps of eight slices each: slice 0 rises about 1.6 m, slices 3
    // and 4 about 5.5 m.
    const rise = 0.6 + 5 * Math.abs(Math.sin((2 * Math.PI * (i + 0.5)) / 16))
    solid(z, z + slice, near - 4, far + 0.5, 15, 15 + rise, WAVES[i % 2])
  }
  const widest = Math.min(b - a - 6, 24)
  site.roadText((a + b) / 2, E + 13.9, 18.5, Math.min(3, widest / 4), widest, RED.road)

  solid(a - 0.03, a, E + 20, E + 54, 1.2, 11.2, glass, ZP, glassN)
  for (let i = 0; i < 7; i++) {
    const u = E + 20 + (34 * i) / 6
    solid(a - 0.18, a - 0.03, u - 0.15, u + 0.15, 1.2, 11.2, steel)
  }
  site.frontText(a - 0.22, E + 34, 11.8, 2.4, 22, RED.front)
  site.canopy(Math.max(spot - 10, v.z0 + 0.5), Math.min(spot + 6, v.z1 - 0.5), E + 0.2, E + 4.5, 5.6, white)
}

/**
 * Without a main building just the pylon ahead of the drop-off spot is drawn.
 */
export function airport(site: Site): void {
  const { v, spot, solid, color } = site
  const { main } = v
  const { glass, glassN, white } = colors
  if (main) {
    const { z0, z1, u0, d, h } = main
    solid(z0, z1, u0, u0 + d, 0, h, TERMINAL)
    solid(z0 + 1, z1 - 1, u0 - 0.02, u0, 1, h - 1, glass, XN, glassN)
    solid(z0 - 0.02, z0, u0 + 1, u0 + d - 1, 1, h - 1, glass, ZP, glassN)
    for (let z = z0 + 2; z < z1 - 1; z += 6) solid(z - 0.2, z + 0.2, u0 - 0.24, u0, 0, h, white)
    solid(z0 - 1, z1 + 1, u0 - 5, u0 + d + 1, h, h + 0.6, white)
    // The roof reaches 5 m past the front, so the name stands 5 cm beyond its edge; a terminal 4 m
    // long or less gets none here.
    site.roadText((z0 + z1) / 2, u0 - 5.05, h + 0.8, 3, z1 - z0 - 4, color)
    site.frontText(z0 - 1.1, u0 + 15, h + 0.8, 3, 24, color)
    site.canopy(spot - 9, spot + 7, E + 1, u0, 5.6, white)
  }
  const pylon = spot - 14
  solid(pylon, pylon + 0.5, E + 1, E + 5, 0, 5.2, color)
  site.frontText(pylon - 0.02, E + 3, 3.4, 0.95, 3.8)
}
