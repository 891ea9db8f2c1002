/*
 * Draws passengers getting off and on at the door of a bus, as one small SVG cut from two sprite
 * sheets. The live flow, or the given one where there is none, goes with the motion preference
 * into passengerFlowScene, which tells how far the doors are open and who stands where. SVG paints
 * in document order, so boarding people pass behind the door leaves and alighting people in front.
 */
import './bus-platform.css'
import { useEffect, useState } from 'preact/hooks'
import { type Live, useLive } from '../live'
import { type PassengerFlow, type PlatformPerson, passengerFlowScene } from '../models/bus-platform'

const DOOR_SHEET = { href: 'assets/bus-flow/door-v1.webp', width: 1536, height: 1024 }
const PASSENGER_SHEET = { href: 'assets/bus-flow/passengers-v2.webp', width: 1810, height: 1086 }

/** Bands of the bus in px of the sheet: left end, door, body, right end. */
const BANDS = { left: [0, 136], door: [160, 736], body: [736, 1472], right: [1472, 1536] } as const
/** px of the sheet for a unit of the scene */
const DETAIL = 16

/**
 * A nested svg clips to its own box, so only the wanted strip of the sheet shows. The door is 736
 * - 160 = 576 px, or 36 units wide; the sheet's 1024 px of height make the 64 units.
 */
const Band = ({ band, x }: { band: keyof typeof BANDS; x: number }) => {
  const [from, to] = BANDS[band]
  const width = (to - from) / DETAIL
  return (
    <svg
      x={x}
      y="-4"
      width={width}
      height="64"
      viewBox={`${from} 0 ${to - from} ${DOOR_SHEET.height}`}
      preserveAspectRatio="none"
      aria-hidden="true"
    >
      <image {...DOOR_SHEET} />
    </svg>
  )
}

/** Cells of the sheet, and where the feet are in them. */
const CELL = 362
const SIZE = 48
/**
 * Puts the feet on the origin of the person's group, so x and y say where someone stands and
 * scaling leaves them on the ground.
 */
const FEET = [(-SIZE * 180.6) / CELL, (-SIZE * 348) / CELL]

const Person = ({ person }: { person: PlatformPerson }) => {
  const { id, kind, x, y, scale, pose, row } = person
  return (
    <g data-person={id} data-kind={kind} data-pose={pose} transform={`translate(${x.toFixed(2)} ${y}) scale(${scale})`}>
      <svg
        x={FEET[0]}
        y={FEET[1]}
        width={SIZE}
        height={SIZE}
        viewBox={`${pose * CELL} ${row * CELL} ${CELL} ${CELL}`}
        aria-hidden="true"
      >
        <image {...PASSENGER_SHEET} />
      </svg>
    </g>
  )
}

/**
 * The first render says false; the effect then reads the real preference and follows its changes
 * until unmount.
 */
function useStillness(): boolean {
  const [still, setStill] = useState(false)
  useEffect(() => {
    const preference = matchMedia('(prefers-reduced-motion: reduce)')
    const follow = () => setStill(preference.matches)
    follow()
    preference.addEventListener('change', follow)
    return () => preference.removeEventListener('change', follow)
  }, [])
  return still
}

/** Each scene on the page clips its doors with a shape of its own. */
let scenes = 0

/** Passengers at the door of the bus. @param live is newer than `flow` while the doors are open */
export function BusPassengerFlow({ flow, live }: { flow: PassengerFlow; live?: Live<PassengerFlow | null> }) {
  const shown = useLive(live) ?? flow
  const still = useStillness()
  // url(#id) looks through the whole page, so ids must differ; the initialiser runs once for a
  // mounted scene and keeps its id across renders.
  const [doorway] = useState(() => `doorway-${++scenes}`)
  const { phase, profile } = shown
  const { exiting, total, processed, open, people, more } = passengerFlowScene(shown, still)
  const look = profile === 'elder' || profile === 'student' ? profile : ''
  const crowd = (kind: PlatformPerson['kind']) =>
    people.filter(person => person.kind === kind).map(person => <Person key={person.id} person={person} />)
  // The bands abut: 86.5 + 8.5 = 95, then 141, 177 and 223. Closed leaves start at 143 and 160 and
  // fill the clip of 34 units; at open 1 they start at 125 and 178, wholly outside it.
  return (
    <div
      class={`bd-passenger-flow ${look} ${exiting ? 'exiting' : ''}`}
      data-phase={phase}
      data-total={total}
      data-processed={processed}
    >
      <svg viewBox="0 0 320 58" preserveAspectRatio="xMidYMax meet" aria-hidden="true">
        <clipPath id={doorway}>
          <rect x="143" y="3" width="34" height="51" />
        </clipPath>
        <path class="platform" d="M0 56h320" />
        <Band band="left" x={86.5} />
        <Band band="body" x={95} />
        <Band band="door" x={141} />
        {crowd('board')}
        <Band band="body" x={177} />
        <Band band="right" x={223} />
        <g clip-path={`url(#${doorway})`}>
          <Leaf x={143 - 18 * open} handle={14} />
          <Leaf x={160 + 18 * open} handle={3} />
        </g>
        {crowd('alight')}
        {more > 0 && (
          <g class="more">
            <rect x="2" y="-3" width="28" height="13" rx="5" />
            <text x="16" y="7.5">
              +{more}
            </text>
          </g>
        )}
      </svg>
    </div>
  )
}

const Leaf = ({ x, handle }: { x: number; handle: number }) => (
  <g transform={`translate(${x} 3)`} class="leaf">
    <rect width="17" height="51" />
    <path d={`M${handle} 20v7`} />
  </g>
)
