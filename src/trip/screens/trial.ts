// A test drive, on a copy of the save that is never written. The page's address chooses weather, traffic and time.
import type { Save } from '../../career/record'
import { clone } from '../../core/plain-data'
import type { Game } from '../../shell/game'
import { start } from '../departure'
import { entryOf, HOME } from '../options'
import { drawSeed } from './sheets'

/** @param forget the trial has the run id of the next real trip: nothing may be remembered under it */
export function createTrial(game: Game, address: () => string, forget: () => void) {
  let real: Save | null = null

  function options() {
    const asked = new URLSearchParams(address())
    const choice = (list: 'weather' | 'traffic' | 'time', usual: string) => entryOf(list, asked.get(list))?.id ?? usual
    return {
      weather: choice('weather', 'clear'),
      traffic: choice('traffic', 'normal'),
      time: choice('time', 'dusk'),
      ...{ prefer: 'highway', origin: HOME, destination: null },
    }
  }

  function startTrial(): boolean {
    const { cockpit, data, driveEntry, mapPackage, saves, transactions } = game
    if (!saves.loaded || transactions.open || real) return false
    if (data.shift) cockpit.toast('先结束当前班次，再试开在路上', 'info')
    if (data.shift || !mapPackage.prepare(startTrial)) return false
    const copy = clone(data)
    if (copy.career.trip) copy.career.trip.firstFreeUsed = false
    try {
      start(copy, options(), drawSeed())
    } catch (error) {
      cockpit.toast((error as Error).message || '在路上试开出发失败', 'bad')
      return false
    }
    real = data
    saves.onTrial = true
    game.data = copy
    driveEntry.enter(true)
    return true
  }

  function restore(): void {
    const { cockpit, home, saves } = game
    if (!real) return
    cockpit.clearInput(true)
    game.sim = null
    game.paused = false
    game.data = real
    real = null
    saves.onTrial = false
    forget()
    home.render()
    cockpit.drawCabin()
    cockpit.toast('在路上试开结束，进度和出发前一样', 'info')
  }

  return { startTrial, endTrial: (): void => void (real && game.screens.leaveDrive(restore)) }
}
