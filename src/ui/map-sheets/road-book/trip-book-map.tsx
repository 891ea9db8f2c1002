/*
 * Draws the trip's road book as one SVG and reports which place was tapped. The caller projects
 * all coordinates beforehand and holds the selection, so nothing here keeps state. A tap runs from
 * the hit element up to its place id, then out through onPick.
 */
import { Car } from './book-frame'
import type { BookGoal, BookMap } from './trip-book'

/** radii: where a finger hits a place, and the ring around the chosen one */
const TOUCH = { city: 11, spot: 7 }
const RING = { city: 9, spot: 5 }

interface RoadbookMapProps {
  book: BookMap
  places: BookGoal[]
  /**
   * An id from places. An empty string matches none, so no ring is drawn.
   */
  selected: string
  onPick(id: string): void
}

export function RoadbookMap({ book, places, selected, onPick }: RoadbookMapProps) {
  const { view, img, lines, route, labels, me } = book
  // One listener serves all places: closest climbs from the touched circle or name to the element
  // with data-place. A tap on bare map or a road finds none and is ignored.
  const picked = ({ target }: Event) => {
    const id = (target as Element).closest('[data-place]')?.getAttribute('data-place')
    if (id) onPick(id)
  }
  // SVG paints in document order, so the route covers the driven roads, and names and car stay on
  // top.
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the list has every place as a button
    <svg
      class={`phone-map ${img ? 'art' : ''}`}
      viewBox={view}
      role="img"
      aria-label="路书大图，北朝上，点城市或景点看简介"
      onClick={picked}
    >
      {img && <image href={img.src} x={img.x} y={img.y} width={img.width} height={img.height} />}
      {lines.map(({ kind, points, visited }, i) => (
        <polyline key={i} class={`rb-line ${kind} ${visited}`} points={points} />
      ))}
      {lines.map(
        ({ points, visited }, i) => visited === 'now' && <polyline key={i} class="rb-trail" points={points} />,
      )}
      {route && (
        <>
          <polyline class="rb-casing" points={route.points} />
          <polyline class="rb-route" points={route.points} />
          <path class="rb-flag" transform={`translate(${route.end})`} d="M0 0v-11l7 2.6-7 2.6" />
        </>
      )}
      {places.map(({ id, kind, at, dest }) => (
        <g key={id} class={`rb-place ${dest ? 'dest' : ''}`} data-place={id} transform={`translate(${at})`}>
          <circle class="rb-touch" r={TOUCH[kind]} />
          {id === selected && <circle class="rb-ring" r={RING[kind]} />}
          {kind === 'spot' && <circle class="rb-spot" r="2.3" />}
        </g>
      ))}
      {labels.map(({ city, at: [x, y], text, visited }) => (
        <text
          key={city}
          class={`rb-name ${route?.city === city ? 'dest' : visited}`}
          data-place={`city:${city}`}
          x={x}
          y={y}
        >
          {text}
        </text>
      ))}
      <Car {...me} />
    </svg>
  )
}
