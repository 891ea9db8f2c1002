// Joins the stand-ins in this folder to the game, in the place of the cockpit and the home screen.
import { clamp } from '../../core/math'
import type { PickSnapshot } from '../../shell/first-screen'
import type { Game } from '../../shell/game'
import type { Emit } from '../../sim/events'
import { cockpitLayout } from '../cockpit/layout-record'
import { createInput, mountDrivingUI } from './driving-ui'
import { drawHome, drawLoadStatus, drawPause, drawPick } from './home'

const nothing = (): void => {}

export function createPlainScreens(game: Game, element: (id: string) => HTMLElement) {
  const drive = element('drive')
  const view = mountDrivingUI({ drive, toast: element('toast') })
  const driving = () => game.mode === 'drive' && !game.paused
  const shiftGear = () => {
    if (game.sim) game.sim.gearWant = game.sim.p.gear === 'D' ? 'R' : 'D'
  }
  const input = createInput(drive, driving, shiftGear)
  input.bind()
  drive.querySelector('#btn-pause')?.addEventListener('click', () => game.pausing.pause())

  function act(action: string): void {
    game.sound.unlock()
    if (action === 'day' || action === 'night' || action === 'daily') game.shifts.start(action)
    else if (action === 'resume') game.mode === 'drive' ? game.pausing.resume() : game.driveEntry.enter()
    else if (action === 'save-help') game.saveHelp.open()
    else if (action === 'save-retry') void game.loading.load(true)
    else if (action === 'reset-game') void game.resetGame()
  }

  function layOut(): void {
    const app = element('app')
    const { clientWidth: W, clientHeight: H } = app
    const land = W > H
    const hz = Math.round((land ? 0.42 : 0.4) * H)
    const f = land ? Math.min(0.62 * W, 1.3 * H) : Math.min(0.8 * W, 0.56 * H)
    Object.assign(cockpitLayout, { W, H, land, hz, f, hudLim: W })
    game.renderer.resize(W, H, clamp(devicePixelRatio, 1, 2), cockpitLayout)
  }

  const emit: Emit = (type, ...values) => {
    if (type === 'toast') view.toast(...(values as Parameters<typeof view.toast>))
    else if (type === 'trip' || type === 'service-fee' || type === 'vehicle-escaped') void game.saves.save()
  }

  const home = {
    render() {
      game.mode = 'garage'
      game.screens.showOnly('garage')
      drawHome(element('garage'), game.data.career, !!game.data.shift, act)
    },
    showLoadStatus(status: Parameters<typeof drawLoadStatus>[1]) {
      game.screens.showOnly('garage')
      drawLoadStatus(element('garage'), status, act)
    },
    hide: () => game.screens.show('garage', false),
    sheetOpen: () => false,
    closeSheet: nothing,
    asking: () => false,
    checkLog: nothing,
  }

  return {
    view,
    home,
    cockpit: {
      toast: view.toast,
      clearToasts: view.clearToasts,
      clearInput: input.clear,
      applyOrient: layOut,
      applyLook: nothing,
      updatePhone: nothing,
      beginDrive: input.clear,
      formInput: input.formInput,
      slowFrameTime: (dt: number) => dt,
      onEvent: emit,
    },
    pausePanel: {
      show() {
        drawPause(element('pause'), act)
        game.screens.show('pause', true)
      },
      hide: () => game.screens.show('pause', false),
    },
    pick: {
      show(snapshot: PickSnapshot) {
        game.screens.showOnly('pick')
        drawPick(element('pick'), snapshot, action => game.firstScreen.pickAct(action))
      },
      hide: () => game.screens.show('pick', false),
    },
  }
}
