// The enamel of a bus stop's panel. It lies over the panel's plain colours and under its print, so it is nearly clear.
import { rng } from '../../src/core/random'
import { disc, faint, path, rect } from './brush'

export function stopPanel(): string {
  const random = rng(31)
  const speck = (color: string) => disc(256 * random(), 512 * random(), 0.6 + random(), color)
  const grain = (n: number, color: string) => Array.from({ length: n }, () => speck(color)).join('')
  return [
    faint(0.07, path('M0 0H256V40H0ZM0 0H8V512H0Z', '#ffffff')),
    faint(0.06, rect(246, 0, 10, 512, 0, '#4a4232') + rect(0, 502, 246, 10, 0, '#4a4232')),
    faint(0.07, grain(90, '#6b6248')),
    faint(0.12, grain(30, '#ffffff')),
  ].join('')
}
