// The owner's medal: a hexagon of the tier's metal with its character, as vector markup for any screen. Flat beside a
// text, or on a stand for the dashboard.
import './medal.css'
import { clamp } from '../core/math'
import { LV_SUB, TIERS } from '../taxi/driver/tiers'
import { MEDAL_GLYPHS } from './medal-glyphs'

interface Metal {
  /** its character */
  ch: keyof typeof MEDAL_GLYPHS
  /** colours of the ring, of its dark side, of its outline where that is another, and of the face */
  mid: string
  lo: string
  edge?: string
  face: string
  picture: string
}

const BEIGE = '#f6e7c8'

const channels = (colour: string): number[] => [1, 3, 5].map(at => Number.parseInt(colour.slice(at, at + 2), 16))

function mix(a: string, b: string, share: number): string {
  const [from, to] = [channels(a), channels(b)]
  const mixed = from.map((value, i) => Math.round(value * (1 - share) + to[i] * share))
  return `#${mixed.map(value => value.toString(16).padStart(2, '0')).join('')}`
}

/** Relative luminance, 0 to 1. */
function luminance(colour: string): number {
  const [r, g, b] = channels(colour).map(value => {
    const v = value / 255
    return v <= 0.03928 ? v / 12.92 : ((v + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * r! + 0.7152 * g! + 0.0722 * b!
}

/** The ring's colour pressed darker, until the beige character can be read on it. */
function faceOf(mid: string, lo: string): string {
  const contrast = (face: string) => (luminance(BEIGE) + 0.05) / (luminance(face) + 0.05)
  let face = mix(mid, lo, 0.45)
  for (let share = 0.5; share < 0.95 && contrast(face) < 2.6; share += 0.05) face = mix(mid, lo, share)
  return face
}

const METALS: readonly Omit<Metal, 'mid' | 'face'>[] = [
  { ch: '铜', lo: '#6b3415', picture: 'bronze' },
  { ch: '银', lo: '#58626e', picture: 'silver' },
  { ch: '金', lo: '#8a5607', picture: 'gold' },
  { ch: '铂', lo: '#8a8475', picture: 'platinum' },
  { ch: '钻', lo: '#24809f', picture: 'diamond' },
  { ch: '星', lo: '#141a52', edge: '#e8b64a', picture: 'star' },
]

/** By tier. */
export const MEDAL: readonly Metal[] = METALS.map((metal, t) => {
  const mid = TIERS[t].col
  return { ...metal, mid, face: faceOf(mid, metal.lo) }
})

export interface MedalOptions {
  /** step within the tier, 0 to 3 or its sign */
  sub?: number | string
  /** edge in pixels; without it the medal is as large as the text around it */
  size?: number
  /** as a screen reader says it: the tier's name for true. Without it the medal only decorates. */
  label?: true | string
  /** further class names */
  cls?: string
  /** on its stand */
  stand?: boolean
}

/** Corners of a hexagon around the middle of the medal, the first one straight up. */
const hexagon = (radius: number): string =>
  [0, 1, 2, 3, 4, 5]
    .map(corner => (corner * Math.PI) / 3)
    .map(angle => `${(32 + radius * Math.sin(angle)).toFixed(2)},${(32 - radius * Math.cos(angle)).toFixed(2)}`)
    .join(' ')

const [RING, FACE] = [hexagon(28.5), hexagon(23)]

const flat = ({ mid, lo, edge = lo, face }: Metal): string =>
  `<polygon points="${RING}" fill="${mid}" stroke="${edge}" stroke-width="1.6" stroke-linejoin="round"/>` +
  `<polygon points="${FACE}" fill="${face}"/>`

/** The post and the foot first, for the medal sits in front of them. Older web views know pictures by the second link. */
function onStand({ picture }: Metal): string {
  const file = `assets/keeps/medal-${picture}.png`
  return (
    '<rect x="28.5" y="54" width="7" height="14" fill="#34373e"/>' +
    '<path d="M17 66.5H47L51 76.5H13Z" fill="#26282d"/>' +
    '<path d="M17.6 67.2H46.4" stroke="#5a5e68" stroke-width="1.2"/>' +
    `<image href="${file}" xlink:href="${file}" x="7" y="3" width="50" height="58" preserveAspectRatio="none"/>`
  )
}

function drawBody(t: number, sub: number, stand: boolean): string {
  const metal = MEDAL[t]
  const bars = Array.from(
    { length: sub },
    (_, k) => `<rect x="${23 + 6.5 * k}" y="46" width="5" height="2.6" rx="1.2" fill="${BEIGE}"/>`,
  )
  const glyph = `<path d="${MEDAL_GLYPHS[metal.ch]}" transform="translate(32 ${sub ? 31.5 : 33.5}) scale(20)" fill="${BEIGE}"/>`
  return (stand ? onStand(metal) : flat(metal)) + glyph + bars.join('')
}

const bodies = new Map<string, string>()

function bodyOf(t: number, sub: number, stand: boolean): string {
  const key = `${t}${sub}${stand}`
  const body = bodies.get(key) ?? drawBody(t, sub, stand)
  bodies.set(key, body)
  return body
}

const subLevel = (sub: number | string): number =>
  typeof sub === 'string'
    ? (LV_SUB as readonly string[]).indexOf(sub) + 1
    : clamp(Math.trunc(sub) || 0, 0, LV_SUB.length)

const ESCAPES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const escaped = (text: string): string => text.replace(/[&<>"]/g, sign => ESCAPES[sign])

/** @param tier what lies beyond the tiers counts as the nearest one */
export function medal(tier: number, { sub = 0, size, label, cls, stand = false }: MedalOptions = {}): string {
  const t = clamp(Math.trunc(tier) || 0, 0, MEDAL.length - 1)
  const step = subLevel(sub)
  const name = label === true ? [TIERS[t].name, LV_SUB[step - 1]].filter(Boolean).join(' ') : label
  const role = name ? `role="img" aria-label="${escaped(name)}"` : 'aria-hidden="true"'
  const look = [size || stand ? 'md-b' : 'md', cls && escaped(cls)].filter(Boolean).join(' ')
  const edges = size ? ` width="${size}" height="${size}"` : ''
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" ' +
    `viewBox="0 0 64 ${stand ? 78 : 64}" class="${look}"${edges} ${role}>${bodyOf(t, step, stand)}</svg>`
  )
}

/** A small medal before a text, never parted from it. @param markup is put in as it is */
export const medalTx = (tier: number, markup: string): string => `<span class="mdx">${medal(tier)}${markup}</span>`
