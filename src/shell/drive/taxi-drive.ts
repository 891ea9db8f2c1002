/*
 * Supplies what the drive needs to know of a taxi shift: which simulation to build, what to say at
 * the start and what to show while driving. The methods keep no state and read the running shift
 * from the game at each call, so a taxi shift must be in place before any of them is used.
 */
import type { TaxiShift } from '../../career/record'
import { netOf } from '../../career/today'
import { keyText } from '../../core/dates'
import { money } from '../../core/money'
import { requireMap } from '../../sim/map-drive'
import { Sim } from '../../sim/sim'
import { surgeAt } from '../../taxi/fare/fare'
import { carById } from '../../taxi/garage/cars'
import { headStart } from '../../taxi/shift'
import { rainNote } from '../../taxi/weather-note'
import type { Game } from '../game'
import type { CareerDrive } from './drive-entry'
import { wasOrderLost } from './lost-order'

const GREETINGS = { day: '早高峰来了，开工！', night: '晚班开始，注意安全' }
const ORDER_LOST = '没跑完的那一单已经取消，不扣分'
const CHEERED = '这周小目标达成了，家里人给你加油：王者值从 2 起步'
/** ms until the family's word: the greeting goes first */
const CHEER_AFTER = 4000

export function createTaxiDrive(game: Game): CareerDrive {
  const shiftNow = () => game.data.shift as TaxiShift

  // A daily challenge stays off the map even when its shift has taxiMap set.
  const onMap = (): boolean => !!shiftNow().taxiMap && !shiftNow().daily

  function greeting({ kind, daily }: TaxiShift): string {
    // The cast relies on daily being set for any kind other than 'day' and 'night'.
    return daily ? `今日挑战 · ${keyText(daily.key)}${daily.name}` : GREETINGS[kind as 'day' | 'night']
  }

  return {
    onMap,

    create(emit) {
      const { career } = game.data
      const { car, charm } = career
      const kingStart = headStart(career, shiftNow())
      const Taxi = onMap() ? requireMap().taxi.Sim : Sim
      const options = { shift: shiftNow(), car: carById(car), career, emit, chance: Math.random, charm, kingStart }
      const taxi = new Taxi(options)
      taxi.rehearse()
      return taxi
    },

    greet() {
      const shift = shiftNow()
      const first = wasOrderLost(game) ? ORDER_LOST : greeting(shift)
      game.cockpit.toast([first, rainNote(shift)].filter(Boolean).join(' · '), 'info')
      game.energy.greet()
      // The drive may have ended within the four seconds; without one the word is dropped.
      if (headStart(game.data.career, shift))
        game.clock.after(CHEER_AFTER, () => game.sim && game.cockpit.toast(CHEERED, 'good'))
    },

    status() {
      const { today, clock } = shiftNow()
      // The clock counts minutes and may run past midnight: 1500 gives 25, so hour 1, which is
      // named as night if a surge applies.
      const hour = (clock / 60) % 24
      const surge = surgeAt(hour)
      const name = hour >= 23 || hour < 5 ? '夜间' : '高峰'
      return { badge: surge > 1 ? `${name} ×${surge}` : '', money: `今日净 ${money(netOf(today))}`, fares: true }
    },
  }
}
