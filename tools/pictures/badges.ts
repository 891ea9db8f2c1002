// Round and shield-shaped signs: the ad buffs of the driving view and the badge of a freight run over several legs.
import { HI_CROWN, isparkle } from '../../src/ui/icons/shapes'
import { at, ball, disc, down, inside, line, lit, path, rect } from './brush'

/**
 * Spans x 33 to 95 and y 40 to 96, centred on x 64 in the 128 box. It is shared, so a change here
 * alters both tips.
 */
const HEART =
  'M64 96C44 82 33 70 33 56.5 33 47 40 40 49 40c6.5 0 12 3.5 15 9 3-5.5 8.5-9 15-9 9 0 16 7 16 16.5C95 70 84 82 64 96z'

/** An amulet, 128 × 128: ivory rim, and in its dark heart whatever it wards. */
const amulet = (dark: [string, string], shapes: string): string =>
  disc(65.5, 68, 58, '#15101a', { opacity: 0.25 }) +
  disc(64, 64, 59, lit('#fffaea', '#cdb98a')) +
  disc(64, 64, 49, ball(...dark)) +
  shapes +
  line('M14 50C18 33 29 21 45 15.5', '#fff', 5, { opacity: 0.9 })

/**
 * The smaller disc leaves a rim 6.5 wide around the coin's face. Shapes are painted in order, so
 * the sign and the gleam must come after both discs.
 */
const income = (): string =>
  amulet(
    ['#7a5420', '#2b1a0a'],
    disc(64, 64, 33, lit('#fff0a0', '#c47f14')) +
      disc(64, 64, 26.5, ball('#ffe27e', '#e8a02a')) +
      line('M53 49l11 14 11-14M64 63v19M53.5 66h21M53.5 74h21', '#8a5208', 5.5) +
      line('M42 56c2-6 6-10 12-12.5', '#fff', 4, { opacity: 0.9 }),
  )

const energy = (): string => {
  // The outline serves twice, as the fill and as the clip for the liquid. The wave runs from x 30
  // to 98, wider than the drop, and would spill over the dark heart without the clip.
  const drop = 'M64 27c14 18 25 29 25 44.5C89 86 78 97 64 97S39 86 39 71.5C39 56 50 45 64 27z'
  return amulet(
    ['#1f6a72', '#0a2530'],
    path(drop, lit('#c9fbe9', '#2fae9c')) +
      inside(drop, path('M30 74c12-6 20 5 34 0s20-5 34 0v30H30z', '#1d8a86', { opacity: 0.55 })) +
      path('M68 52 52 75h10l-3 16 17-24H65.5z', '#fffbe0') +
      line('M47 70c0-6 3-11 7-17', '#fff', 4, { opacity: 0.8 }),
  )
}

const rescue = (): string => {
  // The shade is a plain rectangle from the middle line, x 64, to the right; clipping it to this
  // same outline makes it the shield's darker half. The cross comes later and so stays unshaded.
  const shield = 'M64 29c9 6.5 19 9.5 30 10v21c0 18-11 31-30 39-19-8-30-21-30-39V39c11-.5 21-3.5 30-10z'
  return amulet(
    ['#2c5596', '#0e1c3c'],
    path(shield, lit('#cfe6ff', '#4a86d8')) +
      inside(shield, path('M64 20h40v90H64z', '#2a5cae', { opacity: 0.45 })) +
      path('M57 49h14v10h10v14H71v10H57V73H47V59h10z', '#fff') +
      line('M40 46v15', '#fff', 4, { opacity: 0.8 }),
  )
}

const tip = (): string =>
  amulet(
    ['#8c2f4c', '#34101f'],
    path(HEART, lit('#ffb3a8', '#e23a58')) + line('M41 59c-.5-6 2.5-10.5 8-11', '#fff', 4.5, { opacity: 0.85 }),
  )

/**
 * The small heart lands in the middle of the bag: its centre x of 64 becomes 64 × 0.54 + 29.5,
 * about 64, and its middle height of 68 becomes about 71.
 */
const deliveryTip = (): string =>
  amulet(
    ['#8a4f1c', '#331a08'],
    line('M51 47v-5c0-7.5 5.5-13 13-13s13 5.5 13 13v5', '#ffe2ac', 5) +
      path('M37 45h54l5 45c.4 4-1.5 6-5.5 6h-53c-4 0-5.9-2-5.5-6z', lit('#ffd27a', '#e5772b')) +
      at(29.5, 34, path(HEART, lit('#ffffff', '#ffe3dc')), 0.54) +
      line('M42 51l-3 28', '#fff', 4, { opacity: 0.6 }),
  )

/** The slot that waits for a buff: the picture of its App in the same place. */
const empty = (): string => {
  const gold = lit('#fff6cf', '#e6c26a')
  // Scales a radius of 17.5 up to the amulet's 59, about 3.37 times. The offsets below then bring
  // the point (24, 24.5) to the amulet's centre: 24 × 3.37 − 16.9 is 64.
  const k = 59 / 17.5
  const sparkles = [isparkle(25.6, 23.2, 8.6), isparkle(16.6, 31.2, 3.4), isparkle(32.6, 14.8, 2.8)]
  // Each sparkle is a path of its own, so the gold runs from light to dark across each one and not
  // once over all three.
  return amulet(['#4d3a26', '#1f150c'], at(64 - 24 * k, 64 - 24.5 * k, sparkles.map(d => path(d, gold)).join(''), k))
}

/**
 * Functions and not finished text: each call of `inside` takes a new clip number, so a buff drawn
 * twice in one picture does not repeat an id. The keys are also the kinds that `buff` accepts.
 */
export const BUFFS = { income, energy, rescue, tip, 'delivery-tip': deliveryTip, empty }

/** A buff in a picture `size` wide. */
export const buff = (kind: keyof typeof BUFFS, size: number) => (): string => at(0, 0, BUFFS[kind](), size / 128)

/** 192 × 192: a crowned shield, and on it a road that leads over three stops. */
export const kingBadge = (): string => {
  const shield = 'M96 40c18 12 40 18 66 18v44c0 36-22 62-66 80-44-18-66-44-66-80V58c26 0 48-6 66-18z'
  // Lies 12 inside the shield at the sides and 14 at top and bottom, which leaves the gold border;
  // move both outlines together. The road is drawn over it and then the stops, whose discs cover
  // the road's ends at (66, 136) and (128, 82).
  const field = 'M96 54c17 10 35 15 54 16v32c0 29-17 50-54 66-37-16-54-37-54-66V70c19-1 37-6 54-16z'
  return (
    at(2, 5, path(shield, '#15101a', { opacity: 0.22 })) +
    path(shield, lit('#fff0a8', '#c27f18')) +
    path(field, lit('#3f6fc0', '#1a2a66')) +
    inside(field, path('M96 40h70v140H96z', '#101c4c', { opacity: 0.3 })) +
    line('M66 138c20-2 2-26 26-28s16-24 36-26', '#0d1740', 15, { opacity: 0.45 }) +
    line('M66 136c20-2 2-26 26-28s16-24 36-26', '#fff3d0', 8) +
    [
      [66, 136],
      [94, 108],
      [128, 82],
    ]
      .map(([x, y]) => disc(x!, y!, 12, lit('#fff0a8', '#e08f1c')) + disc(x!, y!, 5.5, '#fffdf4'))
      .join('') +
    line('M49 80v22', '#fff', 5, { opacity: 0.5 }) +
    at(
      28,
      -7,
      at(0, 3, path(HI_CROWN, '#15101a', { opacity: 0.22 })) + path(HI_CROWN, lit('#fff3ae', '#e6951c')),
      2.833,
    ) +
    [62.5, 96, 129.5]
      .map((x, i) => disc(x, i === 1 ? 10 : 19, i === 1 ? 7.5 : 6.5, ball('#fff8d0', '#efaa30')))
      .join('') +
    rect(65, 45, 62, 11, 5, down('#ffd768', '#c07f14')) +
    disc(96, 50.5, 5, ball('#ff9a86', '#c92a2a'))
  )
}
