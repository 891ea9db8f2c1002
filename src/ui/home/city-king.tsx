/*
 * Draws the leaderboard entry as one button, in one of two forms: a card with two ranks side by
 * side, or a single line with one. The caller chooses the form through card, and the model carries
 * the ranks for both, so changing form needs no other data. A press leaves as "cityking" through
 * onAction.
 */
import '../kit/card.css'
import './city-king.css'
import type { Act } from '../kit/actions'
import type { CityKingModel, Rank } from './models/garage-model'

/** A crown over a podium. */
export const CityKingIcon = () => (
  <svg class="king-icon" viewBox="0 0 24 24" width="24" height="24" fill="currentColor" aria-hidden="true">
    <path d="m7.5 9.2-1-5.4L9.6 6 12 2.5 14.4 6l3.1-2.2-1 5.4z" />
    <path d="M9 11h6v10H9zM3.2 14.2H8V21H3.2zM16 16.6h4.8V21H16z" opacity=".75" />
  </svg>
)

const Place = ({ rank, dim }: Rank) => <b class={dim ? 'dim' : ''}>{rank}</b>

interface Props {
  model: CityKingModel
  /** There is room for a card; else it is one line. */
  card: boolean
  onAction: Act
}

/**
 * The two ranks of the card are keyed by their labels, so week and other must be labelled
 * differently.
 */
export function CityKingEntry({ model: { week, other, strip }, card, onAction }: Props) {
  return (
    <button
      type="button"
      class={`card city-king ${card ? 'as-card' : ''}`}
      data-act="cityking"
      aria-label="城市之王排行榜"
      onClick={event => onAction('cityking', event)}
    >
      <span class="king-title">
        <CityKingIcon />
        <b>城市之王</b>
        <small>排行榜</small>
      </span>
      {card ? (
        <span class="king-ranks">
          {[week, other].map(place => (
            <span key={place.label}>
              <small>{place.label}</small>
              <Place {...place} />
            </span>
          ))}
        </span>
      ) : (
        <span>
          {`${strip.label} `}
          <Place {...strip} />
        </span>
      )}
      <i class="go">›</i>
    </button>
  )
}
