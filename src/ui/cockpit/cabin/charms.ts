// The charms that hang under the mirror, as pictures of 40 × 60.
import { atlasSprite } from '../../kit/pictures/sprites'

const line = (text: string, y: number, size: number, colour: string): string =>
  `<text x="20" y="${y}" fill="${colour}" font-size="${size}" font-weight="700" text-anchor="middle">${text}</text>`

/** What is written on them, where something is. */
const CHARMS: Record<string, string> = {
  ping: line('平', 24, 8, '#f7d780') + line('安', 34, 8, '#f7d780'),
  knot: '',
  bear: '',
  aroma: '',
  cat: line('千万', 46.5, 6.2, '#9f291c'),
  duck: '',
  rainbell: '',
  snowball: '',
  clover: '',
  chime: '',
  citymap: '',
}

/** The id itself, or that of the first charm for one that there is none of. */
export const knownCharm = (id: string): string => (Object.hasOwn(CHARMS, id) ? id : 'ping')

export function charmIcon(id: string): string {
  const known = knownCharm(id)
  const { src, width, height, viewBox } = atlasSprite('charms', known)!
  return (
    `<svg viewBox="0 0 40 60" aria-hidden="true"><svg width="40" height="60" viewBox="${viewBox}" overflow="hidden">` +
    `<image href="${src}" width="${width}" height="${height}"/></svg>${CHARMS[known]}</svg>`
  )
}
