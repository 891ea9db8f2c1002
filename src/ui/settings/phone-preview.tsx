// A sketch of the driving screen: how the phone is held, and where the controls stand.
import './phone-preview.css'
import type { PreviewFocus } from './models/settings-model'

interface Props {
  land: boolean
  left: boolean
  /** the control that is meant; the others step back */
  focus?: PreviewFocus
}

/**
 * x and y are the top left corner, in units of the drawing's viewBox; y grows downwards.
 */
type Box = [x: number, y: number, width: number, height: number]

/** Sizes and distances in a square of 100 units. */
const UPRIGHT = {
  frame: [54, 96],
  wheel: { r: 10, at: 0.28 },
  phone: [12, 24, 22],
  pedals: { sizes: [6, 7, 6, 9], gap: 8, up: 9, span: 14 },
  mirror: [10, 6],
  speed: [14, 7],
}
/**
 * The type makes both layouts carry the same keys. It sees the lists as number[] of any length,
 * which is why places() casts them to tuples: a missing number would not be caught here.
 */
const WIDE: typeof UPRIGHT = {
  frame: [96, 54],
  wheel: { r: 9, at: 0.2 },
  phone: [9, 16, 12],
  pedals: { sizes: [5, 5, 5, 7], gap: 7, up: 7, span: 12 },
  mirror: [13, 8],
  speed: [16, 6],
}

/**
 * Works from the frame inwards, centred on (50, 50). Upright, the frame of 54 by 96 leaves a
 * screen of 46 by 88, from (27, 6) to (73, 94).
 */
function places({ land, left }: Props) {
  const shape = land ? WIDE : UPRIGHT
  const [frameW, frameH] = shape.frame as [number, number]
  // Leaves a rim of 4 units on each side between frame and screen.
  const [w, h] = [frameW - 8, frameH - 8]
  const [x0, y0] = [50 - w / 2, 50 - h / 2]
  const [x1, y1] = [x0 + w, y0 + h]
  // Upright this is 6 + 0.42 * 88 = 42.96, and the dash begins at 6 + 0.74 * 88 = 71.12.
  const horizon = y0 + 0.42 * h
  const dash = y0 + 0.74 * h

  const { r, at } = shape.wheel
  // `at` is the share of the width from the driver's side: upright, 27 + 46 * 0.28 = 39.88 on the
  // left and 60.12 on the right.
  const wheelX = x0 + w * (left ? at : 1 - at)
  const [phoneW, phoneH, phoneUp] = shape.phone as [number, number, number]
  // The phone stands 3 units from the right edge, except in a wide screen with the wheel on the
  // right, where it moves to the wheel's left. There the wheel is at 76.4 and the phone goes from
  // 56.4 to 65.4, clear of the rim at 67.4.
  const phoneX = land && !left ? wheelX - 11 - phoneW : x1 - 3 - phoneW
  const { sizes, gap, up, span } = shape.pedals
  // Pedals take the side away from the wheel. `span` has to equal `gap` plus the second pedal's
  // width, 8 + 6 = 14 upright, or the right margin is no longer 3.
  const pedalX = left ? x1 - 3 - span : x0 + 3
  const [mirrorW, mirrorH] = shape.mirror as [number, number]
  const [speedW, speedH] = shape.speed as [number, number]
  // The wheel's centre is 2 units above the screen's bottom, so its lower part is left to the clip
  // path. In `pedals`, `sizes` is read as width and height of the first, then of the second.
  return {
    frame: [50 - frameW / 2, 50 - frameH / 2, frameW, frameH] as Box,
    screen: [x0, y0, w, h] as Box,
    horizon,
    dash,
    road: `M48 ${horizon}h4L${50 + 0.28 * w} ${dash}H${50 - 0.28 * w}z`,
    line: `M50 ${horizon + 3}V${dash - 2}`,
    wheel: { cx: wheelX, cy: y1 - 2, r },
    phone: [phoneX, dash - phoneUp, phoneW, phoneH] as Box,
    pedals: [
      [pedalX, y1 - up, sizes[0], sizes[1]],
      [pedalX + gap, y1 - up - 2, sizes[2], sizes[3]],
    ] as Box[],
    mirrors: [x0 + 2, x1 - 2 - mirrorW].map(x => [x, horizon - 0.6 * mirrorH, mirrorW, mirrorH] as Box),
    speed: [50 - speedW / 2, dash + 2 - speedH / 2, speedW, speedH] as Box,
  }
}

const Rect = ({ box: [x, y, width, height], rx = 1.5 }: { box: Box; rx?: number }) => (
  <rect x={x} y={y} width={width} height={height} rx={rx} />
)

/**
 * Shapes are painted in the order they stand. Ground and dash are as tall as the whole screen and
 * run past its bottom, so the clip path is needed to cut them.
 */
export function PhonePreview(props: Props) {
  const { land, left, focus } = props
  const { frame, screen, horizon, dash, road, line, wheel, phone, pedals, mirrors, speed } = places(props)
  // Ids count for the whole document, so this one is built from the props, as in
  // "preview-port-right-all". Two previews with the same id have the same screen, so sharing it
  // does no harm.
  const clip = `preview-${land ? 'land' : 'port'}-${left ? 'left' : 'right'}-${focus ?? 'all'}`
  const [x, y, w, h] = screen
  // Without a focus no part gets a class. With focus "wheel" the wheel is "lit" and the other
  // parts "dim"; mirrors and speed are drawn only when there is a focus.
  const look = (part: PreviewFocus | 'phone') => (!focus ? '' : part === focus ? 'lit' : 'dim')
  return (
    <svg class="phone-preview" viewBox="0 0 100 100" aria-hidden="true">
      <clipPath id={clip}>
        <Rect box={screen} rx={5} />
      </clipPath>
      <g class="preview-frame">
        <Rect box={frame} rx={9} />
      </g>
      <g clip-path={`url(#${clip})`}>
        <rect class="preview-sky" x={x} y={y} width={w} height={h} />
        <rect class="preview-ground" x={x} y={horizon} width={w} height={h} />
        <path class="preview-road" d={road} />
        <path class="preview-line" d={line} />
        <rect class="preview-dash" x={x} y={dash} width={w} height={h} />
        <g class={look('phone')}>
          <Rect box={phone} />
        </g>
        <circle class={`preview-wheel ${look('wheel')}`} {...wheel} />
        <g class={look('pedal')}>
          {pedals.map(box => (
            <Rect key={box[0]} box={box} />
          ))}
        </g>
        {focus && (
          <>
            <g class={look('mirror')}>
              {mirrors.map(box => (
                <Rect key={box[0]} box={box} />
              ))}
            </g>
            <g class={look('speed')}>
              <Rect box={speed} />
            </g>
          </>
        )}
      </g>
    </svg>
  )
}
