/*
 * Shows the road book of a trip: a map or a list of places above a panel that speaks of the chosen
 * place or the running navigation. The snapshot comes from outside, while the open list and the
 * selection are local state. Every button goes through one act function, which keeps view changes
 * here and sends the rest on to the drive.
 */
import './trip-book.css'
import { useState } from 'preact/hooks'
import type { Act } from '../../kit/actions'
import { Button } from '../../kit/button'
import { BookFrame } from './book-frame'
import type { BookGoal, TripBook } from './trip-book'
import { RoadbookMap } from './trip-book-map'

/**
 * The first word of each pair is compared with a place's kind, the second is the heading. Their
 * order is the order of the sections.
 */
const GROUPS = [
  ['city', '城市'],
  ['spot', '景点'],
] as const

/**
 * Being there wins over having been there. The empty string makes Name leave out the badge.
 */
const visitOf = ({ here, been }: BookGoal): string => (here ? '你在这里' : been ? '去过' : '')

const Name = ({ place, badge }: { place: BookGoal; badge: string }) => (
  <>
    <b>{place.name}</b>
    {badge && <em>{badge}</em>}
  </>
)

/**
 * A row without a trip is disabled, in step with projectTripBook, which offers a to: action only
 * for places that have one.
 */
const PlaceList = ({ places, act }: { places: BookGoal[]; act: Act }) => (
  <div class="rb-list">
    <h3>
      去哪儿
      <Button class="small quiet" action="list-back" onAction={act}>
        回到地图
      </Button>
    </h3>
    {GROUPS.map(([group, name]) => (
      <section key={group}>
        <h4>{name}</h4>
        {places
          .filter(({ kind }) => kind === group)
          .map(place => (
            <button
              key={place.id}
              type="button"
              class="rb-row"
              data-act={`to:${place.id}`}
              disabled={!place.trip}
              onClick={() => act(`to:${place.id}`)}
            >
              <Name place={place} badge={place.dest ? '导航中' : visitOf(place)} />
              {group === 'spot' && <small>{place.where}</small>}
              <span class="rb-way">{place.trip ?? '算不出路'}</span>
              <span class="rb-story">{place.story}</span>
            </button>
          ))}
      </section>
    ))}
  </div>
)

/**
 * The main button depends on the place: the current destination gets go, another reachable place
 * gets to: with its id, and one with neither gets no button.
 */
const ChosenPlace = ({ place, act }: { place: BookGoal; act: Act }) => (
  <>
    <p class="rb-head">
      <Name place={place} badge={visitOf(place)} />
      <small>{place.where}</small>
      <span class="rb-way">{place.trip}</span>
    </p>
    <p class="rb-story">{place.story}</p>
    <div class="rb-buttons">
      {(place.dest || place.trip) && (
        <Button class="primary" action={place.dest ? 'go' : `to:${place.id}`} onAction={act}>
          {place.dest ? '正在导航去这里 · 出发' : place.here ? '回出发点' : '去这里'}
        </Button>
      )}
      <Button action="place-close" onAction={act}>
        看看别处
      </Button>
    </div>
  </>
)

/**
 * Stands in the panel while no place is chosen. Without navigation the list button is the primary
 * one; with it, go takes that role.
 */
function Whereto({ nav, listed, act }: { nav: TripBook['nav']; listed: boolean; act: Act }) {
  return (
    <>
      <p class="rb-head">
        <b>{nav ? `去${nav.dest}` : '想去哪儿？'}</b>
        {nav && <span class="rb-way">{`还剩 ${nav.left} · 约 ${nav.span}`}</span>}
      </p>
      <p class="rb-story">
        {nav ? '点图上别的地方可以换目的地。' : '点图上的城市或景点看看，或者打开列表挑一个。'}
        {nav && (
          <button type="button" class="rb-link" data-act="cancel" onClick={() => act('cancel')}>
            结束导航
          </button>
        )}
      </p>
      <div class="rb-buttons">
        {nav && (
          <Button class="primary" action="go" onAction={act}>
            出发
          </Button>
        )}
        <Button class={nav ? '' : 'primary'} action={listed ? 'list-back' : 'list'} onAction={act}>
          {listed ? '回到地图' : '去哪儿'}
        </Button>
      </div>
    </>
  )
}

export function TripBookView({ snapshot, act: send }: { snapshot: TripBook; act: Act }) {
  const { book, places, nav, stats } = snapshot
  const [listed, setListed] = useState(false)
  const [selected, select] = useState('')
  // Looked up anew on each render, so trip and badge follow the latest snapshot. An id that is not
  // in places counts as no choice.
  const chosen = places.find(({ id }) => id === selected)

  /** What only changes the view stays here. */
  function act(action: string): void {
    if (action === 'list' || action === 'list-back') setListed(action === 'list')
    else if (action === 'place-close') select('')
    else send(action)
    // Choosing a destination also clears the selection and closes the list, so the map with its
    // route is in view again. Other actions leave both as they are.
    if (!action.startsWith('to:')) return
    select('')
    setListed(false)
  }

  // Escape goes back one step at a time: out of the list, then away from the chosen place, and
  // only then out of the book.
  return (
    <BookFrame
      class="trip-book"
      title="路书"
      onClose={() => act('close')}
      onEscape={() => act(listed ? 'list-back' : chosen ? 'place-close' : 'close')}
    >
      <p class="rb-legend">
        <span class="now">这趟走过</span>
        <span class="before">以前走过</span>
        {book.route && nav && <span class="route">去{nav.dest}</span>}
        <span class="me">我的位置</span>
      </p>
      <div class="rb-square">
        {listed ? (
          <PlaceList places={places} act={act} />
        ) : (
          <RoadbookMap
            book={book}
            places={places}
            selected={selected}
            onPick={id => select(id === selected ? '' : id)}
          />
        )}
      </div>
      <p class="rb-stats">
        <span>这趟 {stats.km} 公里</span>
        <span>开了 {stats.time}</span>
        <span>总行程 {stats.total} 公里</span>
      </p>
      <div class="rb-panel">
        {chosen ? <ChosenPlace place={chosen} act={act} /> : <Whereto nav={nav} listed={listed} act={act} />}
      </div>
    </BookFrame>
  )
}
