import {
  type CabinVehicle,
  hasBigMirrors,
  housingRadius,
  type SideMirror,
  sideMirrorGlass,
  sideMirrorRadius,
} from './mirrors'
import { type Context, cutRound, down, fillRound, fillShape, run, shade, sheen, within } from './paint'
import { roundRect } from './round-rect'

/** They stand over everything else in the cabin. */
export function drawSideMirrors(g: Context, mirrors: readonly SideMirror[], car: CabinVehicle, dark: number): void {
  const isBig = hasBigMirrors(car)
  for (const housing of mirrors) {
    const { y, h } = housing
    const corner = housingRadius(housing, isBig)
    const [top, bottom] = isBig ? ['#2b313a', '#12151a'] : ['#2a2723', '#110f0c']
    fillRound(
      g,
      housing,
      corner,
      down(g, y, y + h, [
        [0, top],
        [1, bottom],
      ]),
    )
    if (dark > 0) fillRound(g, housing, corner, shade(dark))

    const glass = sideMirrorGlass(housing)
    const r = sideMirrorRadius(glass.w, glass.h, car)
    cutRound(g, glass, r)
    // The mirrors of a car are angled outwards: its own side would hide who drives in the blind spot.
    if (isBig) ownSide(g, glass, r, dark)
    sheen(g, glass, r, [0.09, 0.4, 0.04])
  }
}

/** A strip of the vehicle's flank, along the edge of the glass next to it. */
function ownSide(g: Context, { side, x, y, w, h }: SideMirror, r: number, dark: number): void {
  const edge = side === 'l' ? x + w : x
  const inwards = side === 'l' ? -w : w
  const strip = [
    [edge, y],
    [edge + 0.12 * inwards, y + 0.3 * h],
    [edge + 0.084 * inwards, y + h],
    [edge, y + h],
  ] as const
  const paint = run(
    g,
    [edge, y],
    [edge + 0.12 * inwards, y],
    [
      [0, '#b4b8bd'],
      [1, '#d9dcdf'],
    ],
  )
  within(
    g,
    () => roundRect(g, x, y, w, h, r),
    () => {
      fillShape(g, strip, paint)
      if (dark > 0) fillShape(g, strip, shade(dark))
    },
  )
}
