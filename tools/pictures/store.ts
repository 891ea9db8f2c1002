// What a driver buys in the shop of a service area, each on a cell of 96 × 96.
import { at, ball, disc, down, faint, ground, inside, line, lit, oval, path, rect } from './brush'

/** Melon bread in half a paper bag. */
const bread = (): string => {
  // The same outline is filled first and then handed to inside for the crossing lines, which run
  // from y 12 to y 68 and so past the bun's own 19 to 63. The bag comes after both and covers the
  // lower half, so it has to stay behind them in the sum.
  const bun = 'M10 52c0-20 16-33 38-33s38 13 38 33c0 7-4 11-11 11H21c-7 0-11-4-11-11z'
  return (
    path(bun, ball('#ffdf9e', '#d98a3a')) +
    inside(
      bun,
      line('M18 64 50 12M36 66 68 14M54 68 86 18M78 64 46 12M60 66 28 14M42 68 10 18', '#b8682a', 2.6, {
        opacity: 0.55,
      }),
    ) +
    line('M22 40c4-8 10-12 18-14', '#fff', 4, { opacity: 0.6 }) +
    path(
      'M8 54l6-4 6 4 7-4 7 4 7-4 7 4 7-4 7 4 7-4 7 4 6-4 6 4-5 31c-.5 3-2 4-4.5 4h-57c-2.5 0-4-1-4.5-4z',
      lit('#fffaf0', '#e6d3b0'),
    ) +
    rect(30, 64, 36, 14, 5, lit('#ff9a76', '#dd5238')) +
    line('M40 71h16', '#fff6e2', 3) +
    line('M18 60l4 24', '#fff', 2, { opacity: 0.9 })
  )
}

/** A paper cup of coffee with its sleeve, steaming. */
const coffee = (): string =>
  line('M38 17c-4-4 4-6 0-11M50 17c-4-4 4-6 0-11M62 17c-4-4 4-6 0-11', '#fff', 2.6, { opacity: 0.55 }) +
  path('M24 32h48l-6 53c-.4 3-2 4.5-5 4.5H35c-3 0-4.6-1.5-5-4.5z', lit('#fffaf0', '#dfccab')) +
  path('M26.3 46h43.4l-3 26H29.3z', lit('#c98a58', '#7d4a28')) +
  disc(48, 59, 8.5, '#fff3dc') +
  path('M48 53c4 2 5 8 0 12-5-4-4-10 0-12z', '#8a5430') +
  rect(21, 24, 54, 9, 4, lit('#5b4a42', '#2c211d')) +
  rect(26, 19, 44, 7, 3.5, lit('#6d5a50', '#3a2c26')) +
  line('M30 22h10', '#fff', 1.8, { opacity: 0.5 }) +
  line('M30 38l1 6', '#fff', 2.4, { opacity: 0.9 })

/** Instant noodles, the lid folded back, half an egg on top. */
const noodles = (): string => {
  // Each wave begins with its own absolute M at x 14, so two of them can be joined into one path.
  // It ends at x 80, four units higher than it began: curls(40) goes from y 40 to y 36.
  const curls = (y: number): string => `M14 ${y}c6-7 10 5 16-1s10 5 16-1 10 5 16-1 10 5 18-1`
  // The body has a straight top edge at y 41. The pale oval painted later, from y 24 to y 56,
  // hides that edge and the lower ends of the two sticks, which are drawn before everything else.
  const bowl = 'M8.5 41h79l-7.5 41c-1 5-4 7-9 7H25c-5 0-8-2-9-7z'
  return (
    line('M72 38 88 8M78 40 93 13', '#a8683a', 3) +
    path(bowl, lit('#ff8a68', '#c8302c')) +
    inside(bowl, path('M0 64c16 8 30 10 48 10s32-2 48-10v9c-16 7-30 9-48 9S16 80 0 73z', '#ffe2ac')) +
    line('M34 14c-4-4 4-6 0-10M48 14c-4-4 4-6 0-10', '#fff', 2.6, { opacity: 0.5 }) +
    oval(48, 40, 40, 16, lit('#ffffff', '#dcd2c4')) +
    oval(48, 41, 35.5, 12.5, '#d9702c') +
    line(curls(40) + curls(45), '#ffd77a', 3.6) +
    oval(35, 38, 10, 6.5, '#fffdf6') +
    oval(35, 38, 5, 3.4, ball('#ffd04a', '#ee8f1e')) +
    path('M52 33c6-4 12-2 14 2-5 4-11 4-14-2z', '#6fae62') +
    disc(60, 44, 2.4, '#6fae62') +
    line('M16 56l4 22', '#fff', 2.4, { opacity: 0.5 })
  )
}

/** A packet of biscuits, one already out. */
const snack = (): string => {
  // The dots and their distances are shares of r, so one drawing serves both sizes. Six dots stand
  // 1.047 radians, about 60°, apart: with r 18 at 71, 70 the first lies at x 80.9 and is 1.8 in
  // radius.
  const biscuit = (x: number, y: number, r: number): string =>
    disc(x, y, r, ball('#ffe0a2', '#cf8a3c')) +
    [0, 1, 2, 3, 4, 5]
      .map(i => disc(x + Math.cos(i * 1.047) * r * 0.55, y + Math.sin(i * 1.047) * r * 0.55, r * 0.1, '#a9652a'))
      .join('') +
    disc(x, y, r * 0.1, '#a9652a')
  // The order makes the depth: the small biscuit lies within the packet as its print, while the
  // large one spans x 53 to 89 and so covers the packet's right edge at 66.
  return (
    path(
      'M14 14l5 3 6-3 6 3 6-3 6 3 6-3 6 3 6-3 5 3v66l-5 3-6-3-6 3-6-3-6 3-6-3-6 3-6-3-5 3z',
      lit('#7fd0c0', '#23807f'),
    ) +
    rect(14, 20, 52, 3, 0, '#1f6f70', { opacity: 0.35 }) +
    rect(14, 75, 52, 3, 0, '#1f6f70', { opacity: 0.35 }) +
    path('M14 36c18-8 36 6 52-2v30c-16 8-34-6-52 2z', '#fff3d8') +
    biscuit(40, 50, 11) +
    line('M20 27v6', '#fff', 3, { opacity: 0.7 }) +
    biscuit(71, 70, 18) +
    line('M59 64c2-4 5-7 9-8', '#fff', 2.6, { opacity: 0.6 })
  )
}

/** A bottle of spring water. */
const water = (): string => {
  // The body is 38 wide, from x 29 to 67. The label, its hills and the water are drawn wider and
  // cut to this outline, so they need not follow its curves.
  const bottle = 'M40 17h16v7c0 5 11 8 11 19v39c0 5-3 8-8 8H37c-5 0-8-3-8-8V43c0-11 11-14 11-19z'
  return (
    path(bottle, lit('#eefaff', '#8fcbe6')) +
    inside(
      bottle,
      rect(20, 34, 60, 60, 0, down('#a8e0f5', '#4a9fd0')) +
        rect(20, 48, 60, 22, 0, down('#ffffff', '#dfeefa')) +
        path('M20 70 38 54l8 7 9-10 25 19z', '#3f8fc6') +
        path('M33.5 58 38 54l4 3.5-3 2.5zM50.5 56l4.5-5 6 4.5-5 2z', '#fff') +
        line('M30 77c6 3 12 3 18 0s12-3 18 0', '#fff', 1.8, { opacity: 0.6 }),
    ) +
    rect(37.5, 7, 21, 11, 3, lit('#6fb2ee', '#2c62ac')) +
    faint(0.5, line('M42.5 9.5v6M48 9.5v6M53.5 9.5v6', '#fff', 1.3)) +
    line('M34.5 44v36', '#fff', 3, { opacity: 0.75 })
  )
}

/**
 * Cells stand 100 apart with a margin of 2: bread begins at x 2, water at x 402. The place in the
 * list is the column, so a new item belongs at the end if the others are to stay where they are.
 */
export const store = (): string =>
  [bread, coffee, noodles, snack, water].map((draw, i) => at(2 + 100 * i, 2, ground(48, 89, 36, 4) + draw())).join('')
