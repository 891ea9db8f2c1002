// The one way to write onto the driving screen: its controls and read-outs, and all that comes and goes around them.
// Callers pass plain values; nothing here reads the game.
import { render } from 'preact'
import { listenerScope } from '../../kit/listeners'
import { createTimers, type Timers } from '../timers'
import { replay, writeLook } from './elements'
import { Banner, Charm, type Coin, Coins, type Keepsake, Keepsakes } from './feedback'
import { messageColumn } from './messages'
import { mountControls } from './read-outs'

/** Elements of the page. */
export interface OverlayHosts {
  drive: HTMLElement
  /** the glow of the top mode */
  kingfx: HTMLElement
  /** coins fly across it */
  money: HTMLElement
  kingban: HTMLElement
  citytitle?: HTMLElement | null
  charm: HTMLElement
  flash: HTMLElement
  toast: HTMLElement
}

export type DrivingView = ReturnType<typeof effects> &
  ReturnType<typeof messageColumn> &
  ReturnType<typeof mountControls>['readOuts'] & { destroy(): void }

/** ms */
const FLASH = 60
const ESCAPE = 450
const KING_BANNER = 2200
const CITY_TITLE = { shown: 2400, fading: 1500 }

function effects({ drive, kingfx, money, kingban, citytitle, charm, flash }: OverlayHosts, timers: Timers) {
  const keeps = drive.querySelector('#keeps')!
  let coins: Coin[] = []
  /** rad */
  let swayed = 0
  let lastCoin = 0
  let stopBanner = () => {}
  let stopTitle = () => {}

  const hide = (host: HTMLElement): void => writeLook(host, 'hidden')
  hide(kingban)
  if (citytitle) hide(citytitle)

  function hideCityTitle(): void {
    stopTitle()
    if (citytitle) hide(citytitle)
  }

  citytitle?.addEventListener('animationend', ({ target, animationName }) => {
    if (target === citytitle && animationName.endsWith('ctitleout') && citytitle.className === 'show out') {
      hideCityTitle()
    }
  })

  function setCoins(changed: Coin[]): void {
    coins = changed
    render(<Coins coins={coins} />, money)
  }

  return {
    /** A white flash, as from a camera. */
    flash(): void {
      writeLook(flash, 'on')
      timers.after(FLASH, () => flash.classList.remove('on'))
    },

    /** The street comes back out of the dark: the car was put elsewhere. */
    escapeTransition(): void {
      writeLook(flash, '')
      replay(flash, 'escape')
      timers.after(ESCAPE, () => {
        if (flash.className === 'escape') writeLook(flash, '')
      })
    },

    /** The glow around the screen. */
    king: (on: boolean): void => writeLook(kingfx, on ? 'on' : ''),

    kingBanner(yuan: number): void {
      render(<Banner text={`王者红包 +¥${yuan}`} />, kingban)
      writeLook(kingban, '')
      replay(kingban, 'show')
      stopBanner()
      stopBanner = timers.after(KING_BANNER, () => hide(kingban))
    },

    hideKingBanner(): void {
      stopBanner()
      hide(kingban)
    },

    cityTitle(name: string): void {
      if (!citytitle) return
      render(<b>{name}</b>, citytitle)
      writeLook(citytitle, '')
      replay(citytitle, 'show')
      stopTitle()
      stopTitle = timers.after(CITY_TITLE.shown, () => {
        writeLook(citytitle, 'show out')
        stopTitle = timers.after(CITY_TITLE.fading, hideCityTitle)
      })
    },

    hideCityTitle,

    charm(id: string, art: string): void {
      render(<Charm art={art} />, charm)
      writeLook(charm, `ch-${id}`)
    },

    /** Every frame. */
    charmSway(angle: number): void {
      const now = Math.round(angle * 1000) / 1000
      if (now !== swayed) charm.style.transform = `rotate(${now}rad)`
      swayed = now
    },

    keeps: (items: readonly Keepsake[]): void => render(<Keepsakes items={items} />, keeps),

    /**
     * @param flight the transform that takes the coin to its goal
     * @param delay ms until it starts
     * @param life ms until it is gone
     */
    coin(x: number, y: number, flight: string, delay: number, life: number, king = false): void {
      const id = ++lastCoin
      setCoins([...coins, { id, x, y, king }])
      timers.after(delay, () => setCoins(coins.map(coin => (coin.id === id ? { ...coin, flight } : coin))))
      timers.after(life, () => setCoins(coins.filter(coin => coin.id !== id)))
    },

    clearKingCoins: (): void => setCoins(coins.filter(coin => !coin.king)),
  }
}

/** The same operations, which do nothing once `ended`. */
function until<T extends object>(ended: () => boolean, operations: T): T {
  const guarded = Object.entries(operations).map(([name, run]) => [
    name,
    (...values: unknown[]) => (ended() ? undefined : run(...values)),
  ])
  return Object.fromEntries(guarded) as T
}

const views = new WeakMap<HTMLElement, DrivingView>()

/** Draws the driving screen, once for its host. */
export function mountDrivingUI(hosts: OverlayHosts, { kingNeed }: { kingNeed: number }): DrivingView {
  const { drive, kingfx, money, kingban, citytitle, charm, flash, toast } = hosts
  const known = views.get(drive)
  if (known) return known

  const timers = createTimers()
  const page = listenerScope()
  const controls = mountControls(drive, kingNeed)
  let destroyed = false

  function destroy(): void {
    destroyed = true
    timers.stopAll()
    page.dispose()
    for (const host of [kingfx, flash]) writeLook(host, '')
    for (const host of [kingban, citytitle]) if (host) writeLook(host, 'hidden')
    for (const host of [kingban, citytitle, money, charm, toast]) if (host) render(null, host)
    controls.unmount()
    views.delete(drive)
  }

  const view = until(() => destroyed, {
    ...controls.readOuts,
    ...effects(hosts, timers),
    ...messageColumn(toast, timers, page),
    destroy,
  })
  views.set(drive, view)
  return view
}
