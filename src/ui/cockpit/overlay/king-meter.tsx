/*
 * Writes the meter, its combo tag and the race banner into elements that are already on the page,
 * and measures the room they need. `kingMeter` finds its nodes once; the methods it returns share
 * them, along with a key of the rings drawn last. A bus model is translated into a call of
 * `setKing`, so both ways end in the same writes, which are skipped where nothing differs.
 * Measuring changes the page for a moment and puts it back before returning.
 */
import { RingGauge, type RingTone } from '../../kit/ring-gauge'
import type { ReadOutSizes } from '../geometry/speedometer'
import { type Elements, replay, writeText } from './elements'
import { RaceBanner } from './hud-text'

export type MeterProfile = 'taxi' | 'bus' | 'freight'

export interface FreightRing {
  label: string
  /**
   * Null draws the label alone, without a ring; 0 still draws one.
   */
  value: number | null
  tone: RingTone
  flash?: boolean
}

export interface BusMeterModel {
  visible: boolean
  phase: string
  statusText: string
  percent: number
  profile: 'bus'
  title: string
}

export interface BusComboModel {
  visible: boolean
  count: string
  label: string
}

const Rings = ({ rings }: { rings: readonly FreightRing[] }) => (
  <>
    {rings.map(({ label, value, tone, flash }) =>
      value === null ? (
        <span key={label} class="freight-ring freight-ring-empty">
          {label}
        </span>
      ) : (
        <span key={label} class="freight-ring">
          <RingGauge size="hud" value={value} tone={tone} label={label} pulse={flash} />
          {label}
        </span>
      ),
    )}
  </>
)

/** Sets a property for a while. */
function lend<T extends object, K extends keyof T>(target: T, key: K, value: T[K]): () => void {
  // The old value is kept in the closure, so the returned function must be called to end the loan.
  const own = target[key]
  target[key] = value
  return () => {
    target[key] = own
  }
}

/** The meter of the top mode with its combo tag, and the banner of the street race. */
export function kingMeter(elements: Elements) {
  const { get, text, look } = elements
  const meter = get('king')
  const find = (selector: string) => meter.querySelector<HTMLElement>(selector)!
  // Names and selectors pair up by position, so both lists must change together.
  const [title, cargoLine, ringsHost, comboLabel] = ['.king-title', '.king-cargo', '.king-rings', '#combo b'].map(find)
  // The key of an empty list: a first call without rings draws nothing.
  let ringsShown = '[]'

  function showRings(rings: readonly FreightRing[]): void {
    // Compared by content, since callers may pass a new array with the same rings each time.
    const key = JSON.stringify(rings)
    if (key === ringsShown) return
    ringsShown = key
    elements.draw(ringsHost, <Rings rings={rings} />)
  }

  function setKing(
    classes: string,
    status: string,
    percent: number,
    profile: MeterProfile = 'taxi',
    cargo = '',
    name = profile === 'freight' ? '货运状态' : '王者',
    rings: readonly FreightRing[] = [],
  ): void {
    // Cargo and rings belong to freight alone; any other profile empties them, so nothing stays
    // behind after a change.
    const freight = profile === 'freight'
    writeText(cargoLine, freight ? cargo : '')
    showRings(freight ? rings : [])
    if (meter.dataset.profile !== profile) {
      meter.dataset.profile = profile
      if (freight) meter.removeAttribute('aria-hidden')
      else meter.setAttribute('aria-hidden', 'true')
    }
    writeText(title, name)
    // Replaces the whole class list, so `classes` must hold the full state, `hidden` included.
    look('king', classes)
    text('king-t', status)
    const width = `${percent}%`
    const bar = get('king-b')
    if (bar.style.width !== width) bar.style.width = width
  }

  return {
    setKing,

    setKingModel({ visible, phase, statusText, percent, profile, title }: BusMeterModel): void {
      const classes = phase === 'active' ? 'on' : phase === 'ready' ? 'fill bus-ready' : 'fill'
      setKing(visible ? classes : 'hidden', statusText, percent, profile, '', title)
    },

    setComboModel({ visible, count, label }: BusComboModel): void {
      look('combo', visible ? '' : 'hidden')
      text('combo-n', String(count))
      writeText(comboLabel, label)
    },

    setCombo(count: number): void {
      writeText(comboLabel, '连击')
      text('combo-n', String(count))
      // Comes before `replay`, because `look` replaces all classes and would take `pop` away
      // again. A count of 1 hides the tag; 3 shows it and plays the animation.
      look('combo', count < 2 ? 'hidden' : '')
      if (count >= 2) replay(get('combo'), 'pop')
    },

    /** The room that meter and speedometer take with their widest contents. */
    measureKing(options: { profile?: string } | null): ReadOutSizes & { cH: number } {
      const speedo = get('speedo')
      const restore = [
        lend(meter, 'className', 'on'),
        lend(get('king-t'), 'textContent', options?.profile === 'bus' ? '已用完' : '88s'),
        // A tag that pops in just now goes on with it.
        lend(get('combo'), 'className', get('combo').className.replace('hidden', '')),
        lend(get('spd'), 'textContent', '888'),
        lend(get('gear').style, 'display', 'inline'),
        lend(speedo.style, 'width', ''),
        lend(speedo.style, 'left', '0px'),
        lend(speedo.style, 'right', 'auto'),
      ]
      try {
        // A computed width that is no number, such as `auto`, or is 0 falls back to `offsetWidth`.
        // A fraction is rounded up: 180.2px gives 181.
        const width = Math.ceil(Number.parseFloat(getComputedStyle(speedo).width)) || speedo.offsetWidth
        const height = speedo.offsetHeight
        const sizes = { spW: width, spH: height, spHE: height }
        // Without `has-energy` the height is measured a second time with `eg-slot` set, and that
        // becomes `spHE`. With it, `spH` and `spHE` are the same.
        if (!speedo.classList.contains('has-energy')) {
          speedo.classList.add('eg-slot')
          sizes.spHE = speedo.offsetHeight
        }
        // Evaluated before `finally` runs, so these sizes still belong to the lent contents.
        return { ...sizes, kW: meter.offsetWidth, kH: meter.offsetHeight, cH: get('combo').offsetHeight }
      } finally {
        speedo.classList.remove('eg-slot')
        // Undone first to last, which works because no two loans touch the same property of the
        // same object.
        for (const undo of restore) undo()
      }
    },

    /** @param message null hides the banner */
    setRace(message: string | null, losing: boolean): void {
      look('race', message === null ? 'hidden' : losing ? 'lose' : '')
      if (message !== null) elements.draw('race', <RaceBanner text={message} />)
    },
  }
}
