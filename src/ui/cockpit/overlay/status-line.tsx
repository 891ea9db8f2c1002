import type { Weather } from '../../drive-hud'
import type { Elements } from './elements'
import { HudText } from './hud-text'

const WEATHER_NAMES = { rain: '雨天', storm: '暴雨', snow: '雪天' }

/** A way to set the two lines of the status bar, roomiest first. */
interface Variant {
  tight?: boolean
  /** The weather without its factor. */
  short?: boolean
  /** The weather stands beside the money, not beside the clock. */
  below?: boolean
  /** The money without the word before it. */
  amountOnly?: boolean
}

const DRY: Variant[] = [{}, { tight: true }, { tight: true, amountOnly: true }]
const WET: Variant[] = [
  {},
  { short: true },
  { short: true, below: true },
  { tight: true },
  { tight: true, short: true },
  { tight: true, short: true, below: true },
  { tight: true, short: true, below: true, amountOnly: true },
]

export const statusLine = (elements: Elements) => ({
  /**
   * @param factor on fares in this weather
   * @param right x that the bar must not pass: it says less until it fits
   */
  setHud(clock: string, surge: string, money: string, kind: Weather, factor: number | undefined, right: number): void {
    const bar = elements.get('hud')
    const set = ({ tight = false, short, below, amountOnly }: Variant) => {
      const name = kind && WEATHER_NAMES[kind] + (short || factor === undefined ? '' : ` ×${factor}`)
      const weather = kind ? { kind, text: name } : null
      const amount = amountOnly ? money.replace(/^\S+ /, '') : money
      elements.mark('hud', 'tight', tight)
      elements.draw('hud-clock', <HudText text={clock} surge={surge} weather={below ? null : weather} />)
      elements.draw('hud-money', <HudText text={amount} weather={below ? weather : null} />)
    }
    for (const variant of kind ? WET : DRY) {
      set(variant)
      if (bar.offsetLeft + bar.offsetWidth <= right) return
    }
  },
})
