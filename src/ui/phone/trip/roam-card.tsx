/*
 * Draws the road trip card and decides which button is pinned below it. Roam works out once
 * whether the car should refuel and which places to offer, and then sets these pieces in the card
 * or in the pinned row, depending on the state. An end in reach comes first, then energy, then the
 * suggested place. Way, End and placesOf turn parts of the same model into markup, and presses
 * leave as action strings.
 */
import './roam-card.css'
import { Phrase } from '../../kit/phrase'
import { Choice } from '../choice'
import { PhoneEnergyEntry } from '../energy-entry'
import { PhoneIcon } from '../icons'
import type { RoamCard } from '../models/road-trip'

/** Where the car is on its road trip, and what lies ahead. */
export function Roam({ card }: { card: RoamCard }) {
  const { road, where, energy, nav, tags, energyNext, ahead, end, book } = card
  // True only with an energy entry that has no paused notice. The pinned button below reads energy
  // without a further check, because this constant has already settled that it exists.
  const refuels = energy && !energy.pausedNotice
  // One element for two positions: near the top while driving, at the bottom once there is an end.
  // It carries its own action only with an end, since the pinned row then belongs to ending the
  // trip; at other times the energy action is pinned there.
  const tank = energy && (
    <PhoneEnergyEntry class="pc-roam-energy" entry={energy} showAction={Boolean(refuels && end)} showGuidance={false} />
  )
  // Without the book, or with an end at hand, no places are offered, and the optional reads below
  // then draw nothing.
  const places = book && !end ? placesOf(card) : null
  // When the energy button takes the pinned row, the main place button moves up into the card
  // instead of being lost. Exactly one of the two positions shows it, as both depend on refuels.
  return (
    <>
      <div class="pc-roam">
        <p class="pc-road">
          <b>{road}</b>
          <span>{where}</span>
        </p>
        {!end && tank}
        {nav && <Way nav={nav} />}
        {!nav && tags.length > 0 && (
          <p class="pc-tags">
            {tags.map(({ kind, text }) => (
              <span key={kind} class={kind}>
                <PhoneIcon name={kind} />
                <Phrase>{text}</Phrase>
              </span>
            ))}
          </p>
        )}
        {energyNext && (
          <p class="pc-energy-next">
            <Phrase>{energyNext}</Phrase>
          </p>
        )}
        {ahead.length > 0 && (
          <div class="pc-ahead">
            {ahead.map(({ kind, name, d }) => (
              <p key={name} class={kind}>
                <i />
                <span>{name}</span>
                <b>{d}</b>
              </p>
            ))}
          </div>
        )}
        {end && <End end={end} />}
        {refuels && places?.main}
        {places?.more}
        {end && tank}
      </div>
      {end ? (
        <div class="ph-pinned">
          <Choice class="pc-nav-go phone-primary-action" action="trip:end-here">
            在这里结束
          </Choice>
        </div>
      ) : refuels ? (
        <div class="ph-pinned">
          <Choice class="pc-energy-go second-action" action={energy.action}>
            {energy.label}
          </Choice>
        </div>
      ) : (
        places?.main && <div class="ph-pinned">{places.main}</div>
      )}
    </>
  )
}

/**
 * In a chain of three names, the second and third get an arrow before them and the third is marked
 * end. A single name is first and last at once: marked end, with no arrow. Names are keys, so one
 * may not occur twice in a chain.
 */
const Way = ({ nav }: { nav: NonNullable<RoamCard['nav']> }) => (
  <div class="pc-nav">
    <p class="pc-eta">
      <b>{nav.at}</b>
      到达
      <wbr />
      <Phrase>{nav.dest}</Phrase>
    </p>
    <small>
      <Phrase>
        {nav.left} · {nav.span}
      </Phrase>
    </small>
    <p class="pc-chain">
      {nav.chain.map((name, i) => (
        <span key={name} class={`pc-chain-step ${i === nav.chain.length - 1 ? 'end' : ''}`}>
          {i > 0 && <i>›</i>}
          {name}
        </span>
      ))}
    </p>
  </div>
)

/** Breaks behind the two characters that say where it is: 北国, 山顶观景台. */
const Place = ({ name }: { name: string }) => (
  <>
    {name.slice(0, 2)}
    <wbr />
    {name.slice(2)}
  </>
)

/**
 * Holds just the refusal, which lets the trip go on. The button that accepts the end is in the
 * pinned row of Roam, so both must be kept in step.
 */
const End = ({ end }: { end: NonNullable<RoamCard['end']> }) => (
  <>
    <div class={`pc-end ${end.kind}`}>
      <PhoneIcon name="flag" />
      <p>
        <b>
          停在
          <Place name={end.name} />
        </b>
        <small>
          <Phrase>{end.line}</Phrase>
        </small>
      </p>
    </div>
    <Choice class="pc-end-skip second-action" action="trip:end-skip">
      接着开
    </Choice>
  </>
)

/** Where the trip could lead: the card's main button, and what is less wanted. */
function placesOf({ nav, go }: RoamCard) {
  // Both looks of the book button send the same action; they differ in class and label.
  const book = (look: string, label: string) => (
    <Choice class={look} action="nav:book">
      <PhoneIcon name="map" />
      {label}
    </Choice>
  )
  // With no route and no suggestion the book itself becomes the main button. There is no second
  // row then, or the book would be offered twice.
  if (!nav && !go) return { main: book('pc-nav-go phone-primary-action', '路书 · 去哪儿') }
  // With a route but no suggestion, main is empty and no place button is pinned, while the book
  // and the cancel button stay in the second row. A suggestion sends its id along, so that the
  // receiver knows which place was meant.
  return {
    main: go && (
      <Choice class="pc-nav-go pc-suggest phone-primary-action" action={`nav:go:${go.id}`}>
        <PhoneIcon name="flag" />
        <span>
          去<Place name={go.name} />
        </span>
      </Choice>
    ),
    more: (
      <div class="pc-roam-more">
        {book('pc-book-go second-action', '路书')}
        {nav && (
          <Choice class="pc-nav-end second-action" action="nav:cancel" label="取消导航">
            <PhoneIcon name="cross" />
          </Choice>
        )}
      </div>
    ),
  }
}
