// The first question: through whose eyes, and with which controls.
import './ride-choice.css'
import type { Act } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import type { RideChoice } from '../drive/shift/preferences'

/**
 * The answers to both questions in one union. The preview chooses its drawing by kind alone, so no
 * answer may occur under both questions.
 */
type Kind = RideChoice[keyof RideChoice]

interface Holding {
  land: boolean
  /** he steers with the left hand */
  left: boolean
}

/**
 * The key and the kind also make up the action of a button, such as pick-view:first.
 */
const QUESTIONS: [key: keyof RideChoice, question: string, options: [Kind, title: string, note: string][]][] = [
  [
    'view',
    '你想用什么视角骑车？',
    [
      ['first', '第一人称', '推荐 · 车把和手机在眼前'],
      ['chase', '第三人称', '跟在车后看骑手'],
    ],
  ],
  [
    'control',
    '你想怎么操作？',
    [
      ['standard', '标准', '车把转向，按住油门走'],
      ['simple', '简易', '一个摇杆，推多远走多快'],
    ],
  ],
]

/** In a screen of `w` × `h` whose origin is the middle of its lower edge. */
function Street({ w, h }: { w: number; h: number }) {
  // Up is negative here: with h = 46 the horizon lies at -27.6. The ground is as tall as the whole
  // screen and runs past its lower edge, where the preview's clip cuts it off.
  const horizon = -0.6 * h
  // The left row of houses, narrowing from the screen's edge to x = -4 near the horizon. The right
  // row is the same path mirrored, so a change here alters both.
  const houses = `M${-w / 2} ${-0.9 * h}l${0.22 * w} ${0.1 * h}v${0.07 * h}L-4 ${horizon - 3}v3L${-w / 2} ${-0.36 * h}z`
  return (
    <>
      <rect x={-w / 2} y={-h} width={w} height={h} fill="#a9cbe6" />
      <rect x={-w / 2} y={horizon} width={w} height={h} fill="#cdbfa8" />
      <path d={houses} fill="#e3c9a2" />
      <path d={houses} fill="#c76f56" transform="scale(-1 1)" />
      <path d={`M-2 ${horizon}h4L${0.4 * w} 0H${-0.4 * w}z`} fill="#66655f" />
      <path d={`M0 ${horizon + 2}V0`} stroke="#fff" stroke-dasharray="4 3" />
    </>
  )
}

/**
 * Only the handlebar stretches with the width, to 37 on either side for w = 88; the phone keeps
 * its size.
 */
const ThroughHisEyes = ({ w }: { w: number }) => (
  <g fill="none" stroke-linecap="round">
    <path d={`M${-0.42 * w} -5Q0 -15 ${0.42 * w} -5M0 -9V0`} stroke="#2b2f35" stroke-width="3" />
    <path d={`M${-0.42 * w} -5l7 -1.8M${0.42 * w} -5l-7 -1.8`} stroke="#efc575" stroke-width="5" />
    <rect x="-4.5" y="-26" width="9" height="15" rx="1.5" fill="#fff" stroke="#14130f" />
    <path d="M-2 -23h4" stroke="#2168dc" stroke-width="2" />
  </g>
)

/**
 * Scaling comes before the shift upwards: the wheel's lower end at 2 lands at -4 in landscape and
 * at 2 * 1.35 - 12 = -9.3 upright.
 */
const FromBehind = ({ land }: Pick<Holding, 'land'>) => (
  <g transform={`translate(0 ${land ? -6 : -12}) scale(${land ? 1 : 1.35})`}>
    <rect x="-1.5" y="-7" width="3" height="9" rx="1.5" fill="#1d1f22" />
    <rect x="-8" y="-17" width="16" height="1.8" rx="0.9" fill="#2b2f35" />
    <rect x="-5" y="-21" width="10" height="14" rx="3.5" fill="#e8b23c" />
    <rect x="-5.5" y="-14" width="11" height="9" rx="1.5" fill="#406b70" />
    <circle cy="-24" r="3.4" fill="#ffd34a" />
  </g>
)

function Controls({ simple, land, left, w, h }: Holding & { simple: boolean; w: number; h: number }) {
  const unit = land ? 1.3 : 1.6
  // Positions are given for steering with the left hand, and -1 swaps the sides. In landscape the
  // steering control sits at 9 * 1.3 - 44 = -32.3, or at 32.3 for the right hand. Only the
  // position is mirrored, not the drawing.
  const side = left ? 1 : -1
  const at = (x: number) => `translate(${x * side} -4) scale(${unit})`
  return (
    <>
      <rect x={-w / 2} y={-h} width={w} height={h} opacity="0.35" />
      <g transform={at(9 * unit - w / 2)} fill="none" stroke="#fff" stroke-linecap="round">
        {simple ? <circle cy="-6.5" r="6.5" /> : <path d="M-6.5 -4.5Q0 -10 6.5 -4.5" stroke-width="2" />}
        <circle cy="-6.5" r={simple ? 3 : 1.8} fill="#e3c78f" stroke="none" />
      </g>
      <g transform={at(w / 2 - 6 * unit)}>
        {!simple && <rect x="-3.5" y="-18" width="7" height="6" rx="2" fill="#c9ccd0" />}
        <rect x="-3.5" y="-11" width="7" height="11" rx="2" fill={simple ? '#c9ccd0' : '#e3c78f'} />
      </g>
    </>
  )
}

function DeliveryRidePreview({ kind, land, left }: Holding & { kind: Kind }) {
  // Both shapes fit the viewBox, which is always 100 wide: the landscape frame takes 88 + 8 = 96
  // of it.
  const [w, h] = land ? [88, 46] : [46, 88]
  // Ids are shared by the whole page and four previews stand on it at once, so each clip needs a
  // name of its own.
  const clip = `ride-${kind}-${land}-${left}`
  return (
    <svg viewBox={`-50 ${-h - 6} 100 ${h + 12}`} aria-hidden="true">
      <rect x={-w / 2 - 4} y={-h - 4} width={w + 8} height={h + 8} rx="8" fill="#14130f" stroke="#5c574b" />
      <clipPath id={clip}>
        <rect x={-w / 2} y={-h} width={w} height={h} rx="4.5" />
      </clipPath>
      <g clip-path={`url(#${clip})`}>
        <Street w={w} h={h} />
        {kind === 'first' && <ThroughHisEyes w={w} />}
        {kind === 'chase' && <FromBehind land={land} />}
        {(kind === 'standard' || kind === 'simple') && (
          <Controls simple={kind === 'simple'} {...{ land, left, w, h }} />
        )}
      </g>
    </svg>
  )
}

/**
 * Holds no choice itself: a press only sends its action, and the tick moves once a new pick comes
 * in. The remaining props, land and left, go on to each preview.
 */
export const DeliveryRidePick = ({ pick, act, ...holding }: Holding & { pick: RideChoice; act: Act }) => (
  <div class="ride-choice screen" role="dialog" aria-modal="true" aria-label="选择骑车方式">
    {QUESTIONS.map(([key, question, options]) => (
      <section key={key}>
        <h2>{question}</h2>
        {options.map(([kind, title, note]) => (
          <Button key={kind} action={`pick-${key}:${kind}`} aria-pressed={pick[key] === kind} onAction={act}>
            {pick[key] === kind && <i>✓</i>}
            <DeliveryRidePreview kind={kind} {...holding} />
            {title}
            <small>{note}</small>
          </Button>
        ))}
      </section>
    ))}
    <footer>
      <Button class="primary" action="pick-go" onAction={act}>
        就这样，出发
      </Button>
      <small>以后在骑车时左上角的「设置」里都能随时切换</small>
    </footer>
  </div>
)
