/*
 * Draws one page of the taxi's place book: tabs for the pages, the city's map with its dots, and a
 * panel with title, reward and list. Everything comes computed in the `PlaceBook` record and
 * nothing is kept here. A tab sends `page:` with its id through `act`, and the new page arrives as
 * another record.
 */
import './place-book.css'
import type { Act } from '../../kit/actions'
import { BookFrame, Car } from './book-frame'
import type { PlaceBook } from './place-book'

/** radii of the dots */
const DOT = { other: 1.3, dark: 2.7, lit: 3.2, glow: 6.5 }

/**
 * Dots are painted in the order of the list, which the projection has sorted so that this page's
 * lit ones come last. Dots of other pages have radius 1.3, lit or not; this page's have 2.7, or
 * 3.2 over a glow of 6.5.
 */
const TaxiBookMap = ({ map, title }: Pick<PlaceBook, 'map' | 'title'>) => (
  <svg class="phone-map" viewBox={map.view} role="img" aria-label={`${title}的地图，北朝上，点亮的是送到过的地点`}>
    {map.lines.map(({ kind, points, turf }, i) => (
      <polyline key={i} class={`tb-line ${kind} ${turf ? 'turf' : ''}`} points={points} />
    ))}
    {map.places.map(({ id, at, mine, got }) => (
      <g key={id} class={`tb-dot ${mine ? 'mine' : ''} ${got ? 'got' : ''}`} transform={`translate(${at})`}>
        {mine && got && <circle class="tb-glow" r={DOT.glow} />}
        <circle data-place={mine ? id : undefined} r={mine ? DOT[got ? 'lit' : 'dark'] : DOT.other} />
      </g>
    ))}
    {map.me && <Car {...map.me} />}
  </svg>
)

/**
 * Groups appear in the order in which the pages first mention them, since a Set keeps insertion
 * order. Inside a tab `name` and `total` belong to the page and shadow the group's name and the
 * book's sum.
 */
export function PlaceBookView({ book, act }: { book: PlaceBook; act: Act }) {
  const { pages, title, reward, total } = book
  return (
    <BookFrame class="place-book" title="路书 · 地点图鉴" onClose={() => act('close')}>
      <div class="tb-tabs" role="tablist" aria-label="图鉴分页">
        {[...new Set(pages.map(({ group }) => group))].map(name => (
          <div key={name} class="tb-group">
            <span>{name}</span>
            {pages
              .filter(({ group }) => group === name)
              .map(({ id, name, got, total, done }) => (
                <button
                  key={id}
                  type="button"
                  role="tab"
                  class={done ? 'done' : ''}
                  aria-selected={id === book.page}
                  data-act={`page:${id}`}
                  onClick={() => act(`page:${id}`)}
                >
                  {name}
                  <small>
                    {got}/{total}
                  </small>
                </button>
              ))}
          </div>
        ))}
      </div>
      <div class="rb-square">
        <TaxiBookMap map={book.map} title={title} />
      </div>
      <div class="tb-panel">
        <p class="tb-title">
          <b>{title}</b>
          全部 {total.got} / {total.all}
        </p>
        <p class={`tb-reward ${reward.done ? 'done' : ''}`}>
          {reward.text}
          {reward.charm && (
            <small>
              {reward.charm}
              <span>{reward.charmProgress}</span>
            </small>
          )}
        </p>
        <ul>
          {book.list.map(({ id, name, got }) => (
            <li key={id} class={got ? 'got' : ''}>
              {name}
            </li>
          ))}
        </ul>
      </div>
    </BookFrame>
  )
}
