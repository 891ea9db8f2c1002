// What stands above the street about how the drive goes: the bar of the career, the bonus on top speed, and the race.
import { shiftKind } from '../../../career/careers'
import { fatigue as FATIGUE, OPERATION } from '../../../freight/terms'
import type { Game } from '../../../shell/game'
import { KING_NEED } from '../../../sim/account'
import { KING_SPD_ON } from '../../../sim/car/handling'
import type { StreetRace } from '../../../sim/play/state'
import { C } from '../../../world/constants'
import { driven, type FreightStatus } from '../drive-commands'
import { cockpitLayout as layout } from '../layout-record'
import type { FreightRing } from '../overlay/king-meter'
import type { DrivingView } from '../overlay/overlay'

/**
 * The methods read game.sim without asking whether it is there, so a drive must exist before
 * updateStatus or resetStatus is called.
 */
export interface StatusBar {
  /** Every frame of a drive. */
  updateStatus(): void
  /** The next look writes the race anew. */
  repaintRace(): void
  /** A drive begins: all is written anew. */
  resetStatus(): void
}

/**
 * Renamed, because the functions below use the name fatigue for the driver's own figure.
 */
const { tired: TIRED, weary: WEARY } = FATIGUE

/**
 * The first ring follows the phase: progress while goods are moved, an empty ring on the way to
 * the pickup, otherwise the state of the goods. Swaying turns that ring bad even at full health.
 * Tones compare the exact fatigue, while the ring shows it rounded.
 */
export function freightRings({ phase, operationSeconds, swaying, health, fatigue }: FreightStatus): FreightRing[] {
  const operating = phase === 'loading' || phase === 'unloading'
  const cargo: FreightRing = operating
    ? { label: phase === 'loading' ? '装货' : '卸货', value: progress(operationSeconds), tone: 'load' }
    : phase === 'pickup'
      ? { label: '空载', value: null, tone: 'off' }
      : {
          label: '完整',
          value: health,
          tone: swaying || health < 60 ? 'bad' : health < 90 ? 'warn' : 'ok',
          flash: swaying,
        }
  const tired = Math.round(fatigue)
  return [cargo, { label: '疲劳', value: tired, tone: fatigue >= TIRED ? 'bad' : fatigue >= WEARY ? 'warn' : 'ok' }]
}

/**
 * Rounded down, so 100 doesn't appear before the whole time has passed.
 */
const progress = (seconds: number): number => Math.floor((seconds / OPERATION) * 100)

/** What the race says, and whether the player is behind. */
export function raceText({ state, car, finish }: StreetRace, playerZ: number): [text: string, losing: boolean] {
  // Distances read four times as long as they are driven, like all of this city.
  if (state === 'wait') return [`绿灯后冲 ${100 * C.SCALE} 米`, false]
  // Both cars are measured at the front: the player's is 2 ahead of his position, the rival's a
  // full length ahead of his.
  const nose = playerZ + 2
  const rival = car.z + car.len
  const lead = Math.round((nose - rival) * C.SCALE)
  // The way left is that of whoever leads, in steps of ten and never below zero: 7 before the
  // finish is 28 on the signs and reads 30.
  const left = Math.max(0, Math.round(((finish - Math.max(nose, rival)) * C.SCALE) / 10) * 10)
  return [`${lead < 0 ? '落后' : '领先'} ${Math.abs(lead)} 米 · 还有 ${left} 米`, lead < 0]
}

export function createStatusBar(game: Game, view: DrivingView): StatusBar {
  // These keys hold what was last handed to the view. Each show function builds its key anew and
  // leaves when nothing has changed, so a new visible value has to go into the key as well.
  let barKey = ''
  let boostKey = ''
  let boostPercent = 0
  let boostHidden: boolean | null = null
  // Here null means that no race is shown, and an empty string that the view must be written
  // whatever comes next.
  let raceKey: string | null = ''

  const career = () => shiftKind(game.data)

  function showTaxi(): void {
    const { king, playState } = game.sim!
    const { kingPts } = playState
    // While the bonus runs, the bar is the time left of its full length; before that, the points
    // gathered towards KING_NEED.
    const percent = Math.round((king ? king.t / king.t0 : kingPts / KING_NEED) * 100)
    const look = king ? 'on' : kingPts ? 'fill' : ''
    const text = king ? `${Math.ceil(king.t)}s` : `${kingPts}/${KING_NEED}`
    const key = `${look} ${text} ${percent}`
    if (key === barKey) return
    barKey = key
    view.setKing(look, text, percent)
  }

  function showFreight(status: FreightStatus): void {
    const { phase, operationSeconds, swaying, health, fatigue, cargo } = status
    const operating = phase === 'loading' || phase === 'unloading'
    const percent = operating ? progress(operationSeconds) : Math.round(health)
    const work = phase === 'loading' ? '装货' : '卸货'
    const calm = operating ? `${work} ${percent}%` : phase === 'pickup' ? '去提货' : `完整 ${percent}%`
    // The goods are named only once they are on the truck, so not on the way to them and not while
    // loading.
    const aboard = phase !== 'pickup' && phase !== 'loading'
    const look = `${swaying || fatigue >= TIRED ? 'fill' : ''} ${phase === 'transit' && !swaying ? 'laden' : ''}`.trim()
    const title = `疲劳 ${Math.round(fatigue)}`
    const text = swaying ? '货箱晃动' : calm
    // Health and fatigue are in the key for the rings, which can change while the text stays, for
    // instance when the text tells of swaying.
    const key = `${look} ${text} ${health} ${Math.floor(fatigue)} ${title}`
    if (key !== barKey) view.setKing(look, text, percent, 'freight', aboard ? cargo : '', title, freightRings(status))
    barKey = key
    game.cockpit.measureStatusBar()
  }

  function showTrip({ capKmh, open }: { capKmh: number | null; open: boolean }): void {
    const cap = Math.round(capKmh ?? 0)
    const text = open ? `无限速 · 极速 ${cap}` : capKmh === null ? '在路上' : `收速 · ${cap}`
    if (text === barKey) return
    barKey = text
    view.setKing(open ? 'fill' : '', text, open ? 100 : 0)
  }

  function showBar(): void {
    // What the drive offers decides which bar is drawn, and the first match wins; a drive with
    // none of these methods is treated as a taxi.
    const sim = driven(game)!
    if (sim.freightStatus) showFreight(sim.freightStatus())
    else if (sim.tripSpeed) showTrip(sim.tripSpeed())
    else if (sim.busMeter) {
      const { king, combo, active } = sim.busMeter(layout.W < 400)
      view.setKingModel(king)
      view.setComboModel(combo)
      view.king(active && !game.paused)
    } else showTaxi()
  }

  /** In a taxi the row stays when it is empty: the speedometer must not jump when the first point comes. */
  function showBoost(): void {
    const sim = game.sim!
    const kind = career()
    const none = kind === 'freight' || kind === 'trip'
    // A factor of 1.15 reads as 15 percent, and a factor below 1 as 0.
    const percent = none ? 0 : Math.max(0, Math.round((sim.topK() - 1) * 100))
    // This comes before the key is compared, because a row that appears or goes clears the key.
    hideBoost(none || (kind === 'bus' && !percent))
    if (boostHidden) return
    const active = kind === 'bus' ? percent > 0 : !!sim.king
    const key = `${active} ${percent}`
    if (key === boostKey) return
    // The last argument is true only when the bonus has grown since the last write and isn't
    // active yet.
    view.setSpeedBoost(percent, KING_SPD_ON * 100, active, percent > boostPercent && !active)
    boostKey = key
    boostPercent = percent
  }

  function hideBoost(hidden: boolean): void {
    if (hidden === boostHidden) return
    boostHidden = hidden
    // Forgotten on each change, so a row that comes back is written even if its figures are the
    // old ones.
    boostKey = ''
    boostPercent = 0
    game.cockpit.resizeSpeedometer(() => view.controlClass('spd-k', 'hidden', hidden))
  }

  function showRace(): void {
    const { race, p } = game.sim!
    const [text, losing] = race && race.state !== 'done' ? raceText(race, p.z) : [null, false]
    if (text === raceKey) return
    raceKey = text
    view.setRace(text, losing)
  }

  return {
    updateStatus() {
      showBar()
      showBoost()
      showRace()
    },
    repaintRace() {
      // An empty string matches neither a race text nor null, so the next frame writes even when
      // there is no race.
      raceKey = ''
    },
    resetStatus() {
      barKey = boostKey = raceKey = ''
      // The screen is laid out next, and would measure a truck's rings, or a row that this drive doesn't have.
      view.setKing('', '', 0)
      showBoost()
    },
  }
}
