// Fuel and charge on the driving screen: gauge, sheet and dialog follow the drive, and their buttons act on it.
import { migrateCareer } from '../../../energy/records'
import { projectEnergyGauge } from '../../../energy/screens/models/gauge'
import { type EnergyRescueModel, projectEnergyRescue } from '../../../energy/screens/models/rescue'
import { type EnergySheetModel, projectEnergySheet } from '../../../energy/screens/models/sheet'
import type { EnergyMount } from '../../../energy/screens/mount'
import type { EnergyView } from '../../../energy/view'
import type { Drive, Game } from '../../../shell/game'
import { splitAction } from '../../kit/actions'
import { slowLook } from '../../slow-look'
import type { DrivingView } from '../overlay/overlay'
import { createEnergySwitch } from './energy-switch'

export interface EnergyPanels {
  /** Shows what holds now. */
  refresh(): void
  /** Shows it when it is time to, `dt` seconds after the last frame. */
  tick(dt: number): void
  /** Does what a button stands for: the part of its action behind "energy:". */
  act(action: string): void
  /** Tells the driver how to refuel, the first time, or that he has to. */
  greet(): void
  /** The switch in the settings: off at once, on from the next shift. */
  toggle(): void
}

type MountOn<Model> = (options: { onAction(action: string): void }) => EnergyMount<Model>

interface EnergySurroundings {
  mountSheet: MountOn<EnergySheetModel>
  mountRescue: MountOn<EnergyRescueModel>
}

/** ms until the first advice: the greeting goes first */
const ADVICE_AFTER = 2500
/** From this level down a driver should fill up first. */
const LOW = 0.15

/** All that the phone shows of it, in steps in which it may change there. */
function phoneKey(view: EnergyView | null): string {
  if (!view) return ''
  const { near, nearOpen, badge, percent, trip, session, stranded } = view
  const { here, ahead } = near
  return JSON.stringify([
    ...[nearOpen, badge, Math.floor(percent / 5), !!session, !!stranded, trip],
    here && [here.id, here.canOpen, here.atBay, here.reason],
    ahead.map(({ id, navigated, distanceM }) => [id, navigated, Math.floor(distanceM / 100)]),
  ])
}

export function createEnergyPanels(game: Game, view: DrivingView, surroundings: EnergySurroundings): EnergyPanels {
  /** Only a driver at the wheel has hands for it. */
  const onAction = (action: string): void => {
    if (game.cockpit.drivingInput() && !game.transactions.open) game.cockpit.doAct(action)
  }
  const sheet = surroundings.mountSheet({ onAction })
  const rescue = surroundings.mountRescue({ onAction })
  const shown: Record<string, string> = {}
  const look = slowLook(0.5)
  let last = { sim: null as Drive | null, here: '', ready: false }

  const driving = (): Drive | null => (game.mode === 'drive' ? game.sim : null)
  const save = (): void => void game.saves.save()

  function atHand(): typeof last {
    const sim = driving()
    const here = sim?.energyOn() ? sim.energyNearInfo().here : null
    return { sim, here: here?.id ?? '', ready: !!here && sim!.energyCanOpen(here).ok }
  }

  /** @param force also what has not changed */
  function update(force: boolean): void {
    const sim = driving()
    const now = sim?.energyView() ?? null
    const changed = (part: string, value: string): boolean => {
      const isNew = force || shown[part] !== value
      shown[part] = value
      return isNew
    }
    const follow = <Model>(part: string, model: Model, show: (model: Model) => void): void => {
      if (changed(part, JSON.stringify(model))) show(model)
    }
    follow('gauge', projectEnergyGauge(now), model => {
      if (view.setEnergy(model)) game.cockpit.layout()
    })
    follow('sheet', projectEnergySheet(now), sheet.update)
    follow('rescue', projectEnergyRescue(now), rescue.update)
    if (changed('phone', phoneKey(now)) && sim) game.cockpit.updatePhone()
  }

  function refresh(): void {
    last = atHand()
    update(true)
  }

  /** After these the game is saved. */
  const saving: Record<string, (sim: Drive, id: string) => unknown> = {
    nav(sim, id) {
      sim.energyNav(id)
      return true
    },
    'nav-cancel'(sim) {
      sim.energyCancelNav()
      return true
    },
    open(sim, id) {
      const isOpen = sim.energyOpen(id)
      if (isOpen) game.cockpit.clearInput(true)
      return isOpen
    },
    start: sim => sim.energyStart(),
    done: sim => sim.energyDone(),
    rescue: sim => sim.energyRescue(),
  }
  const passing: Record<string, (sim: Drive, id: string) => unknown> = {
    nearby: sim => sim.energyNearby(),
    'near-close': sim => sim.energyNearby(false),
    option: (sim, id) => sim.energySelect(id),
    stop: sim => sim.energyStop(),
    leave: sim => sim.energyLeave(),
  }

  function act(action: string): void {
    const { sim } = game
    if (!sim) return
    if (action === 'end-shift') {
      game.paused = false
      void game.shifts.endShift()
      return
    }
    const [verb, id] = splitAction(action)
    if (Object.hasOwn(saving, verb)) saving[verb](sim, id) && save()
    else if (Object.hasOwn(passing, verb)) passing[verb](sim, id)
    refresh()
  }

  function advice(sim: Drive): string {
    const { kind, label, level, percent } = sim.energyView()!
    const energy = migrateCareer(game.data.career)
    const [go, station] = kind === 'ev' ? ['去充电', '充电站'] : ['去加油', '加油站']
    if (energy.intro) return level <= LOW ? `${label} ${percent}%，出车后先找${station}` : ''
    energy.intro = true
    save()
    if (game.data.shift?.kind === 'trip') {
      return `现在要自己加油充电了：${label}低于 25% 时手机上会出「${go}」，开进站内车位停稳后即可补能`
    }
    if (sim.world.taxiStationLayoutVersion === 2) {
      return `手机上点「${go}」找站，开进站内车位停稳后即可补能，接单会自动暂停`
    }
    return `现在要自己加油充电了：速度表下面是${label}，手机上点「补能」找附近的站。不想管油电，可以在设置里关闭「油耗与电量」`
  }

  return {
    refresh,
    act,

    tick(dt) {
      const slow = look(dt)
      const now = atHand()
      if (!slow && now.sim === last.sim && now.here === last.here && now.ready === last.ready) return
      last = now
      update(false)
    },

    greet() {
      const { sim } = game
      const text = sim?.energyOn() ? advice(sim) : ''
      if (text) game.clock.after(ADVICE_AFTER, () => game.sim && game.cockpit.toast(text, 'info'))
    },

    toggle: createEnergySwitch(game, refresh),
  }
}
