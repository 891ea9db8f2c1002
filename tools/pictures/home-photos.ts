// The family's album: homes, journeys and the ends of its stories. Composed at 400 × 300, shown at 280 × 210. The driver
// may be a man or a woman, so he or she is behind the camera unless the couple is in the picture.
import { at, ball, disc, down, faint, ground, inside, line, lit, oval, path, rect, turned } from './brush'
import { firstTaxi } from './cars'
import { finish } from './keeps'
import { DAUGHTER, DRIVER, FATHER, type Look, MOTHER, person, WIFE } from './people'
import { cat, dog, GINGER, RICE_CAKE } from './pets'
import { field, livingRoom, seaside, studio } from './places'
import { oldTruck } from './trucks'

/**
 * Draws album pictures as strings of vector markup on a canvas of 400 × 300, by joining shapes
 * with +. What is joined later lies on top, so a scene opens with a backdrop that fills the
 * canvas, such as this one, and goes on from far to near. homePhotos draws the scenes listed in
 * PHOTOS, passes each through finish and sets them in a grid. dogPhoto and dadPhoto stand apart
 * from that list and return one picture each; dogPhoto calls finish itself.
 */
const sky = (top = '#7fb8e8', low = '#fdebc8'): string => rect(0, 0, 400, 300, 0, down(top, low))
/**
 * The ovals are laid out around 0, 0, then scaled by k and moved to x, y. They reach from -44 to
 * 50 across and from -24 to 13 down, so a cloud at 80, 56 with k = 1.2 spans 27 to 140 across. The
 * fading wraps all three ovals together.
 */
const cloud = (x: number, y: number, k: number): string =>
  at(x, y, faint(0.9, oval(0, 0, 44, 13, '#fff') + oval(22, -10, 28, 14, '#fff') + oval(-12, -8, 22, 11, '#fff')), k)
/**
 * Here x and y are the upper left corner, and the height is 0.8 of the width: a size of 50 gives a
 * box 40 high with its tape from 21 to 29, in the middle. The lid stays 5 high at any size,
 * because the box is computed from size and not scaled as a whole.
 */
const box = (x: number, y: number, size: number): string =>
  rect(x, y, size, size * 0.8, 4, lit('#f0c58d', '#b98348')) +
  rect(x + size * 0.42, y, size * 0.16, size * 0.8, 0, '#f8e2bd') +
  rect(x, y, size, 5, 2, '#ffe9c8')
/**
 * The origin lies near the foot of the pot, which reaches 6 below it, while the tallest leaf rises
 * 96 above. At y = 258 and k = 0.8 the plant therefore runs from about 181 to 263. The pot is
 * drawn last to hide the point where the leaves meet, just under its rim.
 */
const plant = (x: number, y: number, k: number): string =>
  at(
    x,
    y,
    path('M0-26c-26-8-34-34-28-56 16 8 26 26 28 42 0-24 8-44 24-56 10 26 0 58-24 70z', lit('#9fd08f', '#3f7f56')) +
      path('M-20-28h40l-6 34h-28z', lit('#ff9f84', '#c2563f')),
    k,
  )
/**
 * One leaf shape is repeated five times, turned about the top of the trunk at -10, -126. That
 * point appears as the end of the trunk curve, as the pivot and as the start of the leaf, and the
 * three must change together or the crown comes off the trunk. For a palm at 60, 250 with k = 1.15
 * the crown sits at about 48.5, 105.
 */
const palm = (x: number, y: number, k: number): string =>
  at(
    x,
    y,
    line('M0 0c6-50 2-90-10-126', '#a5744a', 11) +
      [-70, -30, 14, 56, 100]
        .map(a => turned(a, -10, -126, path('M-10-126c14-26 50-34 78-20-26 2-50 10-78 20z', lit('#8fcf8a', '#3a8a5c'))))
        .join(''),
    k,
  )
/**
 * The cord begins at y = 0, the upper edge of the picture, so a lantern is placed directly in
 * canvas coordinates; moved or scaled as a group, its cord would no longer start at the edge. With
 * y = 62 the cord ends at 42 and the tassel hangs from 82 to 102. Body and caps come after the
 * line and cover its inner ends.
 */
const lantern = (x: number, y: number): string =>
  line(`M${x} 0V${y - 20}M${x} ${y + 20}v20`, '#ffd257', 3) +
  oval(x, y, 27, 21, ball('#ff8a6a', '#c92a2a')) +
  rect(x - 11, y - 24, 22, 6, 2, '#ffd257') +
  rect(x - 11, y + 18, 22, 6, 2, '#ffd257')
/**
 * The horizontal steps add up to exactly 400 and the vertical ones to zero, so the outline spans
 * the canvas and comes back to y. Steps are relative: widening one house or raising one roof
 * shifts all that follow unless another step makes up for it. The highest roof is 110 above y. On
 * the window sill the base is moved down to 240, below the clip edge at 234, so that the flat
 * underside stays out of sight.
 */
const skyline = (y: number, colour: string): string =>
  path(`M0 ${y}v-40h34v-34h40v20h30v-52h36v66h40v-30h34v-40h38v52h44v-24h36v38h34v-56h34v100z`, colour)

/** Town square with a clock tower, a balloon above it. */
const abroad = (): string =>
  sky() +
  cloud(320, 46, 0.9) +
  path('M60 70c0-20 14-34 32-34s32 14 32 34c0 16-14 28-24 42H84C74 98 60 86 60 70z', lit('#ff9f84', '#d9483a')) +
  path('M84 37c-8 22-6 52 4 75h8c10-23 12-53 4-75z', '#fff0d8') +
  rect(84, 120, 16, 12, 3, '#a5744a') +
  path('M0 300V150h54l26-22 26 22h60v150z', lit('#f3cfa4', '#c98a68')) +
  path('M236 300V144l34-26 34 26h96v156z', lit('#e9b8a0', '#b8705c')) +
  path('M176 300V84l26-46 26 46v216z', lit('#fff0d2', '#d3aa7a')) +
  path('M170 86 202 28l32 58z', '#5f84a8') +
  disc(202, 110, 17, '#fffaf0') +
  line('M202 110V99M202 110l8 4', '#4a3a30', 3) +
  person(118, 146, 0.84, DRIVER.male) +
  person(282, 150, 0.82, WIFE) +
  person(200, 202, 0.74, DAUGHTER)

/** Dinner for two by candle light. */
const anniv = (): string =>
  rect(0, 0, 400, 300, 0, lit('#7a4a4a', '#3a2333')) +
  disc(200, 190, 170, '#ffb45c', { opacity: 0.2 }) +
  disc(200, 190, 100, '#ffd98a', { opacity: 0.2 }) +
  lantern(56, 62) +
  lantern(344, 62) +
  person(122, 122, 0.98, DRIVER.male) +
  person(278, 126, 0.96, { ...WIFE, laughing: true }) +
  path('M0 238c120-16 280-16 400 0v62H0z', lit('#b9774a', '#6d3f2a')) +
  rect(192, 192, 16, 46, 3, '#fff6e2') +
  path('M200 162c10 12 10 26 0 28-10-2-10-16 0-28z', lit('#fffbd0', '#ffa53a')) +
  [104, 296].map(x => oval(x, 258, 46, 13, '#fff6e8') + oval(x, 255, 32, 8, '#e58a4a')).join('') +
  line('M190 262a10 10 0 1 0 20 0 10 10 0 1 0-20 0', '#ffd257', 4) +
  turned(28, 190, 276, rect(180, 274, 20, 16, 5, lit('#ffb3a0', '#e0524a'))) +
  turned(-28, 212, 276, rect(202, 274, 20, 16, 5, lit('#a3c4e8', '#3f6cb0')))

/** The parents' feast, with a cake in three tiers. */
const banquet = (): string =>
  rect(0, 0, 400, 300, 0, lit('#e0604c', '#8a1f2a')) +
  disc(200, 120, 108, '#ffcf7a', { opacity: 0.3 }) +
  lantern(48, 70) +
  lantern(352, 70) +
  person(134, 112, 1, FATHER) +
  person(266, 114, 1, MOTHER) +
  disc(100, 196, 9, ball('#ffb3c0', '#d9485e')) +
  disc(298, 198, 9, ball('#ffb3c0', '#d9485e')) +
  path('M0 262c120-14 280-14 400 0v38H0z', '#fff0dc') +
  rect(144, 234, 112, 40, 7, lit('#ffffff', '#f0cdbd')) +
  rect(160, 202, 80, 36, 7, lit('#ffffff', '#f0cdbd')) +
  rect(176, 176, 48, 30, 7, lit('#ffffff', '#f0cdbd')) +
  line('M148 246q9 12 18 0t18 0 18 0 18 0 18 0 14 0M163 212q9 10 18 0t18 0 18 0 18 0', '#ff8f8a', 5) +
  path('M200 174c-14-9-18-20-9-25 4-2 8 0 9 4 1-4 5-6 9-4 9 5 5 16-9 25z', '#e0453f')

/** Evening on deck. */
const cruise = (): string =>
  seaside() +
  person(136, 122, 0.98, FATHER) +
  person(262, 126, 0.98, MOTHER) +
  line('M0 216h400M0 252h400', '#fffaf0', 8) +
  line('M30 210v90M150 210v90M270 210v90M376 210v90', '#e6ddd0', 9) +
  disc(336, 248, 30, '#fffaf0') +
  disc(336, 248, 14, '#7a6a8a') +
  line('M336 220v12M336 264v12M308 248h12M352 248h12', '#e2483a', 12)

/** The first evening on their own balcony. */
const homeCouple = (): string =>
  sky('#5a5f9c', '#ffb98a') +
  skyline(210, '#6a6390') +
  line('M20 152h8M92 128h8M118 150h8M214 140h8M300 146h8M356 132h8', '#ffd98a', 7) +
  line('M0 20c80 30 120 30 200 6s140-16 200 4', '#5b4a40', 2.5) +
  [40, 100, 160, 220, 290, 350].map((x, i) => disc(x, [33, 42, 36, 24, 19, 24][i], 6, '#ffe9a6')).join('') +
  person(148, 122, 1, DRIVER.male) +
  person(256, 128, 0.98, WIFE) +
  rect(0, 242, 400, 58, 0, lit('#fff0dc', '#cfa27c')) +
  plant(44, 244, 0.9) +
  box(318, 186, 66)

/** A room of her own. */
const homeKid = (): string =>
  rect(0, 0, 400, 300, 0, lit('#cfe6f8', '#9ab8dc')) +
  rect(0, 236, 400, 64, 0, lit('#f3cfa0', '#c99262')) +
  rect(28, 30, 92, 66, 4, '#fffdf6') +
  at(38, 40, firstTaxi(), 0.76) +
  rect(136, 44, 54, 46, 4, '#fffdf6') +
  path('M163 80c-16-10-20-24-10-29 5-2 9 0 10 5 1-5 5-7 10-5 10 5 6 19-10 29z', '#ff7f78') +
  rect(264, 150, 136, 92, 12, lit('#ffb3a0', '#d9664f')) +
  rect(252, 178, 148, 70, 12, lit('#fffaf0', '#e3cdb4')) +
  path('M252 200h148v48H264c-8 0-12-4-12-12z', lit('#ffd873', '#e89a2c')) +
  [
    [236, 34],
    [286, 58],
    [340, 32],
    [372, 82],
  ]
    .map(([x, y]) => path(`M${x} ${y! - 9}l3 6 6 3-6 3-3 6-3-6-6-3 6-3z`, '#fffbe0'))
    .join('') +
  person(160, 168, 0.98, DAUGHTER)

/** A house with a yard, and who runs it. */
const homePup = (): string =>
  field() +
  path('M150 214V116l84-62 84 62v98z', lit('#fff3dc', '#dcb48a')) +
  path('M136 122 234 48l98 74-10 12-88-66-88 66z', lit('#e8735a', '#a8382f')) +
  rect(254, 146, 38, 68, 4, lit('#a9704a', '#6d4023')) +
  rect(174, 136, 52, 42, 4, lit('#cfeaf7', '#6d9cc0')) +
  line('M200 136v42M174 157h52', '#fff8ea', 5) +
  [0, 1, 2, 3, 4, 5].map(i => path(`M${306 + i * 18} 244v-52l6-8 6 8v52z`, '#fffaf0')).join('') +
  line('M304 206h100M304 228h100', '#f0e3cf', 6) +
  ground(108, 272, 66, 8) +
  dog(106, 160, 0.8)

/** Boxes still closed, the best chair already taken. */
const homeSolo = (): string =>
  livingRoom() +
  rect(0, 246, 400, 54, 0, lit('#d9a06c', '#9a6840')) +
  path('M180 176c0-14 8-22 22-22h72c14 0 22 8 22 22v74H180z', lit('#7fc2b4', '#2f7f80')) +
  rect(166, 206, 144, 50, 14, lit('#9ad6c6', '#3a8d8a')) +
  cat(238, 122, 0.68) +
  box(42, 206, 76) +
  box(56, 162, 52) +
  plant(352, 258, 0.8)

/** The old house and its date tree. */
const hometown = (): string =>
  sky('#8fc0e6', '#ffe3bd') +
  path('M0 190c110-50 240-40 400-10v120H0z', '#a3b878') +
  rect(20, 136, 236, 110, 0, lit('#fff3dc', '#d9b48c')) +
  path('M4 140c30-8 44-26 54-46h160c10 20 24 38 54 46z', lit('#7d8794', '#454d5a')) +
  line('M64 104 46 136M98 100l-8 38M138 100v38M178 100l8 38M212 104l18 32', '#5a6370', 4) +
  rect(108, 166, 56, 80, 2, lit('#a9603c', '#6a3520')) +
  line('M136 168v76', '#4a2416', 3) +
  path('M0 246c130-14 270-14 400 0v54H0z', lit('#e3c48f', '#b38a58')) +
  line('M336 262c-4-50 4-80-2-122', '#7a5236', 15) +
  disc(306, 102, 46, ball('#a5cf82', '#5a9350')) +
  disc(360, 92, 50, ball('#a5cf82', '#4f8a4a')) +
  disc(334, 58, 42, ball('#b4d98e', '#5f9a55')) +
  [
    [290, 104],
    [318, 124],
    [350, 112],
    [374, 82],
    [334, 68],
    [314, 46],
    [386, 112],
  ]
    .map(([x, y]) => oval(x!, y!, 5, 7, '#d9402f'))
    .join('') +
  person(206, 186, 0.8, FATHER)

/**
 * The sand is drawn after the sea and covers its lower edge, as the water runs to 230 and the
 * beach begins near 212. The sun hat comes after the woman because it has to lie over her hair. It
 * is drawn in canvas coordinates around x = 272, the same x as hers, so moving her means moving
 * both hat paths too. The spread makes a new look with a laugh and leaves the shared one as it
 * was.
 */
const honeymoon = (): string =>
  sky('#5fb0e0', '#d8f2f4') +
  disc(330, 52, 26, '#fff6d0') +
  cloud(190, 44, 0.8) +
  rect(0, 150, 400, 80, 0, down('#3fa6c4', '#8fdcd8')) +
  line('M30 176h60M300 168h70M170 190h40', '#fff', 4, { opacity: 0.6 }) +
  path('M0 212c120-18 270-14 400-2v90H0z', lit('#ffe9c0', '#e3b67c')) +
  palm(60, 250, 1.15) +
  person(172, 138, 0.96, { ...DRIVER.male, laughing: true }) +
  person(272, 144, 0.94, WIFE) +
  path('M218 112c8-34 28-48 54-48s46 14 54 48c-32-12-76-12-108 0z', lit('#fff3cf', '#dcb474')) +
  path('M238 100c22-6 46-6 68 0l-2-10c-20-5-44-5-64 0z', '#ff8f7a')

/** The old car on the coast road, the sea beside it all the way. */
const island = (): string =>
  sky('#6fb0e4', '#ffe9c8') +
  cloud(96, 50, 1) +
  rect(0, 136, 400, 80, 0, down('#4f9cc8', '#8fd0dc')) +
  path('M230 140c30-40 60-56 92-50 40 6 60 30 78 50z', lit('#8fbf86', '#4f8a64')) +
  path('M320 90v-46h18v48z', '#fffaf0') +
  path('M320 60h18v14h-18z', '#e2483a') +
  path('M316 46l13-16 13 16z', '#e2483a') +
  path('M0 200c120 10 280 10 400-8v108H0z', lit('#a9cf86', '#5a9a5c')) +
  path('M0 222c130 8 270 6 400-6v52c-130 10-270 12-400 2z', lit('#8a8c96', '#5b5d68')) +
  line('M16 248h46M106 252h46M196 252h46M286 248h46', '#ffe9b0', 5) +
  line('M0 216c130 8 270 6 400-6', '#fffaf0', 5) +
  at(104, 136, firstTaxi(), 1.95) +
  at(176, 158, rect(0, 0, 52, 14, 5, lit('#ff9f84', '#c9483a')) + rect(54, 2, 24, 12, 4, lit('#7fc2b4', '#2f7f80')))

/** No more stairs. */
const lift = (): string =>
  rect(0, 0, 400, 300, 0, lit('#f6e6cf', '#cba686')) +
  rect(92, 34, 216, 230, 6, '#8a9098') +
  rect(102, 44, 196, 220, 2, lit('#ffeecb', '#e0b27c')) +
  rect(76, 44, 40, 220, 0, lit('#dfe4ea', '#98a1ac')) +
  rect(284, 44, 40, 220, 0, lit('#dfe4ea', '#98a1ac')) +
  rect(172, 10, 56, 20, 5, '#2c333c') +
  path('M200 13l9 12h-18z', '#ffb35c') +
  rect(344, 142, 22, 44, 6, lit('#ffffff', '#b9c0c8')) +
  disc(355, 156, 6, '#ffb35c') +
  disc(355, 173, 6, '#8a9098') +
  rect(0, 264, 400, 36, 0, lit('#d9b48c', '#a57c58')) +
  person(158, 124, 0.94, FATHER) +
  person(246, 128, 0.94, MOTHER)

/** Two heaps of fur on one window sill. */
const meow = (): string =>
  rect(0, 0, 400, 300, 0, lit('#f3cfa4', '#c98f6c')) +
  rect(50, 14, 300, 226, 10, '#fff8ea') +
  rect(62, 26, 276, 208, 4, down('#ffb98a', '#ffe6bd')) +
  inside('M62 26h276v208H62z', disc(270, 150, 34, '#fff3cf') + at(0, 30, skyline(210, '#d98a78'))) +
  line('M200 26v208', '#fff8ea', 9) +
  cat(148, 124, 0.84) +
  cat(252, 128, 0.8, GINGER) +
  rect(30, 236, 340, 22, 6, lit('#ffffff', '#dcc3a4'))

/**
 * Layers run from far to near: the hill, the white tent on it, the meadow, the car, the dog and
 * finally the blades of grass, which stand in front of everything. Dome, blue band and door share
 * the middle x = 314 and have to move together, as do the dog and the ground call before it.
 */
const prairie = (): string =>
  sky('#5aa0dc', '#e3f2f0') +
  cloud(80, 56, 1.2) +
  cloud(290, 40, 1) +
  path('M0 170c90-30 170-20 250-8s110 4 150-8v146H0z', '#9fcb7c') +
  path('M276 174c0-24 16-36 38-36s38 12 38 36z', lit('#ffffff', '#d3cfc6')) +
  path('M276 160h76v6h-76z', '#5f93cf') +
  rect(306, 154, 16, 20, 2, '#c9603c') +
  path('M0 206c100-22 260-10 400-20v114H0z', lit('#8fc86a', '#4a9150')) +
  at(220, 128, firstTaxi(), 1.5) +
  ground(120, 280, 80, 9) +
  dog(118, 150, 0.95) +
  line('M20 292v-16M34 296v-22M352 290v-16M372 294v-22M250 290v-12', '#b4de86', 4)

/** The same old walls, everything else new. */
const reno = (): string =>
  rect(0, 0, 400, 300, 0, lit('#fff3dc', '#e3bf94')) +
  rect(0, 244, 400, 56, 0, lit('#d9a674', '#a8744a')) +
  line('M330 0v40', '#8a6a4a', 3) +
  path('M296 70c0-20 14-32 34-32s34 12 34 32z', lit('#ffd873', '#d98f2c')) +
  path('M300 72h60l40 100H260z', '#fff6c8', { opacity: 0.35 }) +
  rect(44, 32, 96, 66, 4, lit('#a9704a', '#7a4a2c')) +
  rect(51, 39, 82, 52, 2, down('#a9d8f0', '#ffe6bd')) +
  path('M51 91V74l24-18 20 16 14-10 24 20v9z', '#7fb09a') +
  rect(50, 138, 300, 130, 28, lit('#a3c4e8', '#4a74ac')) +
  rect(26, 196, 56, 90, 22, lit('#b4d0ee', '#5580b8')) +
  rect(318, 196, 56, 90, 22, lit('#a3c4e8', '#4a74ac')) +
  person(150, 140, 0.9, FATHER) +
  person(252, 144, 0.9, MOTHER) +
  plant(376, 262, 0.8)

/**
 * The overrides have to follow the spread, or the daughter's own coat and collar would win. The
 * stage scene takes the sleeve colour and the hand colour from this look as well, so the loose arm
 * matches the figure. That arm, the cap centred on x = 184 and the cardboard door are placed in
 * canvas coordinates and do not follow the figure if it is moved.
 */
const YOUNG_DRIVER: Look = { ...DAUGHTER, coat: DRIVER.male.coat, neck: 'shirt' }

/** Her first time on a stage: the driver, in her grandfather's cap, opens the door of a cardboard taxi. */
const school = (): string =>
  rect(0, 0, 400, 300, 0, lit('#5b3f78', '#2c1f48')) +
  path('M150 0h100l90 270H60z', '#fff0b8', { opacity: 0.28 }) +
  rect(0, 252, 400, 48, 0, lit('#c98a58', '#7d4a30')) +
  oval(200, 270, 130, 18, '#ffe9a6', { opacity: 0.5 }) +
  path('M0 0h92c4 90-24 170-64 252H0z', lit('#e8604f', '#8f1f2c')) +
  path('M400 0h-92c-4 90 24 170 64 252h28z', lit('#e8604f', '#8f1f2c')) +
  line(
    'M30 0c4 80-4 150-18 220M62 0c2 60-6 120-26 190M370 0c-4 80 4 150 18 220M338 0c-2 60 6 120 26 190',
    '#7a1a26',
    5,
    { opacity: 0.5 },
  ) +
  path(
    'M0 0h400v26q-25 24-50 0-25 24-50 0-25 24-50 0-25 24-50 0-25 24-50 0-25 24-50 0-25 24-50 0-25 24-50 0z',
    lit('#ffb35c', '#d9772c'),
  ) +
  person(184, 138, 1, YOUNG_DRIVER) +
  turned(
    -9,
    184,
    110,
    path('M134 108c-22-18-16-42 50-46s72 28 50 46z', lit('#6f84a8', '#34466c')) +
      line('M138 82c10-9 26-13 42-13', '#fff', 3, { opacity: 0.35 }) +
      rect(134, 98, 100, 14, 4, '#2a3654') +
      path('M130 111q54-10 108 0c-6 22-102 22-108 0z', lit('#4a4c5c', '#23222e')) +
      disc(184, 88, 8, lit('#fff0a0', '#e0a02a')),
  ) +
  line('M240 216l42-14', YOUNG_DRIVER.coat[1], 26) +
  path('M286 160h34l30 46v84l-64 10z', lit('#ffd873', '#e89a2c')) +
  path('M295 170h21l24 37-45 3z', '#cfe6f3') +
  line('M298 228h16', '#8a5a2a', 5) +
  disc(286, 202, 12, ball(...YOUNG_DRIVER.skin)) +
  path('M84 300v-38q0-14 16-14h170q16 0 16 14v38z', lit('#ffd873', '#e89a2c')) +
  [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11]
    .map(i => rect(90 + i * 16, 264 + (i % 2) * 12, 16, 12, 0, '#4a3a34'))
    .join('') +
  [
    [112, 96],
    [300, 120],
    [276, 60],
  ]
    .map(([x, y]) => path(`M${x} ${y! - 10}l3 7 7 3-7 3-3 7-3-7-7-3 7-3z`, '#fff6c8'))
    .join('')

/** Graduated: sits, stays, and leaves the door alone. */
const train = (): string =>
  studio('#cfe6e0', '#5f9c98') +
  ground(200, 282, 100, 10) +
  dog(200, 142, 0.98) +
  path('M144 80 200 56l56 24-56 24z', lit('#4f6f9c', '#24365c')) +
  path('M170 92v15c18 8 42 8 60 0V92l-30 12z', '#1e2d4e') +
  line('M200 80l46 10v22', '#ffd257', 4) +
  disc(246, 116, 6, '#ffd257') +
  turned(-14, 300, 236, rect(268, 222, 76, 26, 12, lit('#fffaf0', '#dcc6a0')) + rect(300, 220, 12, 30, 3, '#e2483a'))

/**
 * The part before the dash names the group in dogPhoto, and the ending picks the driver. A new
 * entry with a new first part also needs a key in groups, whose type accepts any string and so
 * does not tie the two together. The const assertion turns the entries into the exact set of
 * values dogPhoto accepts.
 */
export const HOUSEHOLDS = ['solo-ba', 'solo-ma', 'couple', 'kid', 'folks-ba', 'folks-ma', 'pup-ba', 'pup-ma'] as const

/** The whole household around the dog that was taken in; the driver is "ba" or "ma". */
export const dogPhoto = (who: (typeof HOUSEHOLDS)[number]) => (): string => {
  // Only the entries ending in "ma" give the woman. "couple" and "kid" have no ending and fall to
  // the man, which agrees with their groups, where he is named directly.
  const driver = DRIVER[who.endsWith('ma') ? 'female' : 'male']
  // Fixes the look of the adopted dog, so that it is the same in all households and differs from
  // the dog already living in "pup". Each group adds it last, which keeps it in front of the
  // people.
  const newcomer = (x: number, y: number, k: number): string => dog(x, y, k, RICE_CAKE)
  // The groups are functions, so only the chosen scene is drawn.
  const groups: Record<string, () => string> = {
    solo: () => livingRoom() + person(200, 108, 1, driver) + cat(94, 176, 0.8) + newcomer(292, 172, 0.84),
    couple: () => studio() + person(116, 112, 1, DRIVER.male) + person(284, 116, 0.98, WIFE) + newcomer(200, 186, 0.84),
    // The parents stand at 102 and 298, evenly about the middle at 200. Child and dog follow them,
    // lower and smaller, and so overlap them in front.
    kid: () =>
      studio() +
      person(102, 100, 0.94, DRIVER.male) +
      person(298, 104, 0.92, WIFE) +
      person(162, 182, 0.78, DAUGHTER) +
      newcomer(254, 200, 0.76),
    // The driver is drawn after the parents and would cover them where they meet. This is the one
    // group that gives the studio its own colours.
    folks: () =>
      studio('#ffe3cc', '#cf8f78') +
      person(78, 116, 0.9, FATHER) +
      person(322, 120, 0.9, MOTHER) +
      person(200, 94, 0.96, driver) +
      newcomer(200, 206, 0.78),
    pup: () => field() + person(200, 104, 1, driver) + dog(96, 176, 0.84) + newcomer(304, 178, 0.82),
  }
  // Taking the text before the dash turns "folks-ma" into "folks" and leaves "kid" whole. finish
  // is applied here, so this picture should not also go through homePhotos, which would apply it a
  // second time.
  return finish(groups[who.split('-')[0]]())
}

/** Father as a young man beside his truck, the colours long gone. */
export const dadPhoto = (): string =>
  sky('#b9c4cc', '#fff6e0') +
  path('M0 210c120-16 280-16 400 0v90H0z', lit('#b5a68c', '#7d7060')) +
  at(96, 66, oldTruck(), 1.42) +
  person(96, 136, 0.94, { ...FATHER, hair: DRIVER.male.hair, style: 'short', old: false, glasses: false }) +
  rect(0, 0, 400, 300, 0, '#b08a5a', { style: 'mix-blend-mode:color' }) +
  rect(0, 0, 400, 300, 0, '#ffe9c0', { opacity: 0.16 }) +
  line('M352 0 400 44M0 262l36 38', '#fff3dc', 2, { opacity: 0.6 })

/** In the order of the atlas, five to a row. */
const PHOTOS = [
  abroad,
  anniv,
  banquet,
  cruise,
  homeCouple,
  homeKid,
  homePup,
  homeSolo,
  hometown,
  honeymoon,
  island,
  lift,
  meow,
  prairie,
  reno,
  school,
  train,
]

/**
 * Each picture shrinks to 280 × 210 in a cell of 284 × 214, which leaves a margin of 2 around it
 * and 4 between neighbours. The place follows from the index alone: homeSolo, at index 7, is in
 * column 2 of row 1, at 570, 216. Inserting or reordering entries therefore moves the later
 * pictures. The seventeen scenes need four rows, a sheet of 1420 × 856. The clip uses the unscaled
 * 400 × 300 because it sits inside the scaling; without it, parts that run over the edge, such as
 * the fence reaching 408, would spill towards the next cell.
 */
export const homePhotos = (): string =>
  PHOTOS.map((draw, i) =>
    at(2 + 284 * (i % 5), 2 + 214 * Math.floor(i / 5), inside('M0 0h400v300H0z', finish(draw())), 0.7),
  ).join('')
