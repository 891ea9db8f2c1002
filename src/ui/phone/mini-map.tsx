/*
 * Draws the phone's map as one SVG from a snapshot. SVG paints in document order, so the sequence
 * of elements decides what covers what: ground first, then the roads, the route over them, and
 * pins and the player's mark last. The ground is kept between draws and moved by a transform on
 * its group, while the other shapes take their points from each new snapshot.
 */
import './mini-map.css'
import { useMemo } from 'preact/hooks'
import type { MapArea, MapPin, MapStreet, PhoneMapSnapshot } from './models/map-shapes'

/** Water lies below the cities, rivers as lines of their own width. */
export const MapAreas = ({ areas }: { areas: MapArea[] }) => (
  <g class="pm-areas">
    {areas.map(({ kind, points, width }, i) =>
      kind === 'river' ? (
        <polyline key={i} class="pm-river" points={points} stroke-width={width} />
      ) : (
        <polygon key={i} class={`pm-${kind}`} points={points} />
      ),
    )}
  </g>
)

/** One path for all streets of a kind: a town has hundreds of them. */
export function MapStreets({ streets, look }: { streets: MapStreet[]; look: string }) {
  // A Map keeps the order of insertion, so the kind met first is painted lowest.
  const paths = new Map<string, string>()
  // Coordinate pairs after an M are read as lines, and each street brings its own M, so no line
  // joins one street to the next. Empty points are skipped, as a bare M would be an error in the
  // path.
  for (const { kind, points } of streets) if (points) paths.set(kind, `${paths.get(kind) ?? ''}M${points}`)
  return (
    <>
      {[...paths].map(([kind, path]) => (
        <path key={kind} class={`${look} ${kind}`} d={path} />
      ))}
    </>
  )
}

/**
 * A class for shapes that keep their place in the tree while they have nothing to show.
 */
const HIDDEN = 'hidden'

/** The road ahead, or the surroundings on the map. */
export function PhoneMap({ map }: { map: PhoneMapSnapshot }) {
  const { height, mode, areas, streets, crosses, light, gold, job, route, labels, pin, pin2, player, playerRot } = map
  const turf = gold ? 'gold' : ''
  const looks = [mode === 'all' && 'pm-all', mode === 'city' && 'pm-city', areas && 'pm-real']
  // Reused as long as areas and streets are the same arrays; building new ones for every snapshot
  // would redraw the whole ground each time. The streets are laid twice, all of the first look
  // before any of the second, so that at a junction no street's lower layer covers another's upper
  // one.
  const ground = useMemo(
    () => (
      <>
        {areas && <MapAreas areas={areas} />}
        <MapStreets look="pm-ste" streets={streets} />
        <MapStreets look="pm-st" streets={streets} />
      </>
    ),
    [areas, streets],
  )
  // The box is 200 units wide and is filled completely, with the overflow cropped. Crossings have
  // three fixed slots: a missing one is hidden with empty points, and a fourth would not be drawn.
  return (
    <svg
      class={`phone-map ${looks.filter(Boolean).join(' ')}`}
      viewBox={`0 0 200 ${height}`}
      preserveAspectRatio="xMidYMid slice"
      aria-hidden="true"
    >
      <rect class="pm-bg" width="200" height={height} />
      <g transform={map.ground || undefined}>{ground}</g>
      <polyline class="pm-blk" points={map.leftBlocks} />
      <polyline class="pm-blk" points={map.rightBlocks} />
      {[0, 1, 2].map(i => (
        <polyline
          key={i}
          class={`pm-xr ${crosses[i] ? (crosses[i].opposing ? 'ow' : '') : HIDDEN}`}
          points={crosses[i]?.points ?? ''}
        />
      ))}
      {[0, 1, 2].map(i => (
        <polyline key={i} class={`pm-xy ${crosses[i]?.opposing ? '' : HIDDEN}`} points={crosses[i]?.points ?? ''} />
      ))}
      <polyline class="pm-edge" points={map.road} />
      <path class="pm-owe" d={map.opposingPath} />
      <polyline class={`pm-road ${turf}`} points={map.road} />
      <path class={`pm-ow ${turf}`} d={map.opposingPath} />
      <path class={`pm-owy ${turf}`} d={map.yellowPath} />
      {job && <polyline class="pm-job" points={job} />}
      <polyline class="pm-route-casing" points={route} />
      <polyline class="pm-route" points={route} />
      {labels.map(({ x, y, text }) => (
        <text key={text} class="pm-label" x={x} y={y}>
          {text}
        </text>
      ))}
      <circle class={`pm-lt ${light?.state ?? HIDDEN}`} cx={light?.point[0]} cy={light?.point[1]} r="3.2" />
      {pin2?.shown && <Pin pin={pin2} look="dest pm-pin2" />}
      <Pin pin={pin} look={pin.shown ? pin.kind : `${pin.kind} ${HIDDEN}`} />
      <CarMark transform={`translate(${player.join(',')})${playerRot ? ` rotate(${playerRot.toFixed(1)})` : ''}`} />
    </svg>
  )
}

/**
 * Drawn around the origin with the arrow's tip at the top, so a rotation of 0 points up and a turn
 * leaves the centre in place. Pointer events pass through to what lies below.
 */
export const CarMark = ({ transform }: { transform: string }) => (
  <g transform={transform} pointer-events="none">
    <circle class="pm-halo" r="10" />
    <circle class="pm-me" r="6.6" />
    <path class="pm-arrow" d="M0-4.2 3.3 3.3 0 1.7-3.3 3.3z" />
  </g>
)

/** Its tip is at the place, its label in the head. */
export const Pin = ({ pin, look }: { pin: MapPin; look: string }) => (
  <g class={`pm-pin ${look}`} transform={pin.transform || undefined}>
    <path d="M0 0C-1.6-2.6-6.4-5-6.4-8.9a6.4 6.4 0 0 1 12.8 0C6.4-5 1.6-2.6 0 0z" />
    <text y="-8.7">{pin.label}</text>
  </g>
)
