/*
 * Draws the regulars as two lists, the met above the strangers, by going through the same rows
 * twice and leaving out those of the other kind. Within each list the order of the snapshot holds.
 */
import './regulars.css'
import type { RegularRow } from '../models/regulars'
import type { PageProps } from '../pieces'

function Person({ row }: { row: RegularRow }) {
  // Must come first: met tells the two row shapes apart, and name, dots and memo can be read just
  // after this check.
  if (!row.met) {
    return (
      <li class="app-panel-card stranger">
        <span class="face">？</span>
        <b>还没遇到</b>
        <small>{row.hint}</small>
      </li>
    )
  }
  // The dots are bare marks, so their label carries the count: lit, unlit, lit reads as 2 / 3.
  const { color, avatar, name, dots, memo } = row
  return (
    <li class="app-panel-card">
      <span class="face" style={{ backgroundColor: color }}>
        {avatar}
      </span>
      <b>
        {name}
        <span class="episodes" role="img" aria-label={`${dots.filter(Boolean).length} / ${dots.length}`}>
          {dots.map((heard, episode) => (
            <i key={episode} class={heard ? 'on' : ''} />
          ))}
        </span>
      </b>
      <small>{memo}</small>
    </li>
  )
}

/** Those he knows come first: he has not opened the page to read of strangers. */
export const GarageRegulars = ({ snapshot: { rows } }: PageProps<{ rows: RegularRow[] }>) => (
  <div class="app-page regulars">
    {[true, false].map(known => (
      <ul key={known} class={`app-grid ${known ? '' : 'strangers'}`}>
        {rows.map(row => row.met === known && <Person key={row.id} row={row} />)}
      </ul>
    ))}
    <p class="app-help">老乘客会再叫到你的车，接着上次的故事往下讲；你在车上的回答会影响后面的事。</p>
  </div>
)
