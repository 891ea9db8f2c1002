interface StalkArtProps {
  /** From the knob's end to the steering column. */
  width: number
  /** The lever right of the column. */
  right?: boolean
  label: string
  /** What it does when it is pushed up, and down. */
  moves: readonly [up: string, down: string]
}

const HEIGHT = 20
/** Between the grooves and the pointer. */
const KNOB_MIDDLE = 18.2
const GROOVES = [3.6, 5.4, 7.2, 9]
/** The cuff with the moves: between the column's cover and the knob. */
const CUFF = { fromColumn: 34, ofCharacter: 11, edge: 4 }

/** A lever behind the wheel. It is drawn as the left one, whose column end lies at the right edge. */
export function StalkArt({ width, right = false, label, moves }: StalkArtProps) {
  const side = right ? 'r' : 'l'
  const cuff = CUFF.ofCharacter * moves[0].length + 2 * CUFF.edge
  const cuffX = right ? CUFF.fromColumn : width - CUFF.fromColumn - cuff
  /** The cuff of a short stalk reaches over its knob: nothing is half covered there. */
  const free = width - CUFF.fromColumn - cuff
  return (
    <svg class="stalk-art" width={width} height={HEIGHT} viewBox={`0 0 ${width} ${HEIGHT}`} aria-hidden="true">
      <defs>
        <linearGradient id={`stalk-arm-${side}`} x2="0" y2="1">
          <stop class="lit" />
          <stop class="edge" offset=".35" />
          <stop class="shade" offset="1" />
        </linearGradient>
        <linearGradient id={`stalk-knob-${side}`} x2="0" y2="1">
          <stop class="lit" />
          <stop class="edge" offset="1" />
        </linearGradient>
      </defs>
      <g transform={right ? `matrix(-1 0 0 1 ${width} 0)` : undefined}>
        <path d={`M28 4.8 L${width} 2.6 V17.4 L28 15.2 Z`} fill={`url(#stalk-arm-${side})`} />
        <path d={`M28 5.5 L${width} 3.4`} stroke="#fff" stroke-opacity=".22" stroke-width=".8" />
        <rect x="1.5" y="2.6" width="30" height="14.8" rx="3.5" fill={`url(#stalk-knob-${side})`} />
        <path d="M5 3.3h23" stroke="#fff" stroke-opacity=".28" stroke-width=".8" stroke-linecap="round" />
        <rect x="1.5" y="5" width="1.8" height="10" rx=".9" fill="var(--deep)" />
        {GROOVES.map(x => (
          <path key={x} d={`M${x} 5v10`} stroke="var(--deep)" stroke-width=".8" stroke-linecap="round" />
        ))}
        {free > 29 && <path d="M26.5 8v4l2.6-2z" fill="var(--accent)" />}
      </g>
      <text
        x={right ? width - KNOB_MIDDLE : KNOB_MIDDLE}
        y="11.9"
        text-anchor="middle"
        font-size="5.4"
        font-weight="700"
        fill="var(--text)"
      >
        {free > 26 && label}
      </text>
      <g class="moves">
        <rect x={cuffX} y="-5.5" width={cuff} height="31" rx="5" fill={`url(#stalk-arm-${side})`} />
        <path d={`M${cuffX + 5} -5h${cuff - 10}`} stroke="#fff" stroke-opacity=".28" stroke-width=".8" />
        {moves.map((move, i) => (
          <text key={move} x={cuffX + cuff / 2} y={6.6 + 14 * i}>
            {move}
          </text>
        ))}
      </g>
    </svg>
  )
}
