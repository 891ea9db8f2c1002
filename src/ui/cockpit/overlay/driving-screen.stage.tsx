// The driving screen without a drive behind it: for a look at everything that can be on it, and for its page tests.
import '../../page.css'
import './driving-screen.stage.css'
import { render } from 'preact'
import { createWindscreen } from '../../../cabin/windscreen'
import type { Game } from '../../../shell/game'
import { newGame } from '../../../shell/save/defaults'
import { element } from '../../kit/element'
import { listenerScope } from '../../kit/listeners'
import { createLayout } from '../layout'
import { cockpitLayout } from '../layout-record'
import { createPhoneScroll } from '../phone/phone-scroll'
import { createMoneyRain } from '../reactions/money-rain'
import { mountDrivingUI, type OverlayHosts } from './overlay'

/**
 * Each id gets a div in the render below and is looked up again for `hosts`. The cast there keeps
 * the compiler from checking the list against `OverlayHosts`, so the two have to be kept in step
 * by hand.
 */
const HOSTS = ['bsm', 'charm', 'drive', 'kingfx', 'money', 'kingban', 'citytitle', 'toast', 'flash']

const nothing = (): void => {}

export default (host: HTMLElement) => {
  render(
    <>
      <div id="saprobe" />
      <div id="app" class="driving driving-stage">
        {HOSTS.map(id => (
          <div key={id} id={id} />
        ))}
      </div>
    </>,
    host,
  )
  const hosts = Object.fromEntries(HOSTS.map(id => [id, element(id)])) as unknown as OverlayHosts
  const view = mountDrivingUI(hosts, { kingNeed: 8 })

  const cockpit = {
    pageTurn: () => ({ rotation: 0, scale: 1 }),
    roofCar: () => ({}),
    // Reads the wheel's place from the shared layout record when it is called, so it follows
    // whatever the record holds by then.
    drawWheel: () => view.setWheel(cockpitLayout.wheelX, cockpitLayout.wheelY, 0),
    renderKeeps: nothing,
    drawCabin: nothing,
    buildSpeedFx: nothing,
    endAdjusting: nothing,
    placeEdit: nothing,
    editMode: () => null,
  }
  const renderer = { resize: nothing }
  const quality = { pixelRatio: () => devicePixelRatio, restart: nothing }
  // Cast through `unknown`, so the compiler does not notice a missing member: whatever the layout
  // or the screen comes to read from the game must be added here too.
  const game = { data: newGame(), mode: 'drive', sim: null, cockpit, quality, renderer, channel: {} } as unknown as Game
  createLayout(game, view, createWindscreen({ wipe() {} })).layout()

  // `hudLim` is read from the layout record only after `layout()` has run.
  view.setHud('09:42', '高峰 ×1.4', '今日净 ¥186.4', 'rain', 1.2, cockpitLayout.hudLim)
  view.setSpeed(46, 60, 0, false)
  view.setSignal('r12', false)
  // Agrees with the `kingNeed` of 8 given at mounting: 5 of 8 is 62.5 percent, passed as 62.
  view.setKing('fill', '5/8', 62)
  view.setCombo(3)
  view.toast('漂亮，连续 3 次安全驾驶', 'good')
  view.say('师傅不着急，前面路口右转就到了', '张女士')
  const lab = { view, layout: cockpitLayout, createMoneyRain, createPhoneScroll, listenerScope }
  Object.assign(globalThis, { VQ: lab })
}
