// How the app lies on the page: turned for the way the player wants to hold his phone, and enlarged on tablets.
import { element } from '../kit/element'
import './orientation.css'
import type { Game } from '../../shell/game'
import type { Rotation } from './geometry/screen'
import { isTablet, pageScale, type UiSize } from './geometry/ui-scale'

export interface Orientation {
  /** Turns and scales the app, and lays the screen out. Ends every held control: no gesture spans two layouts. */
  applyOrient(): void
  /** The same, but only where the phone was turned on the way and what is on the page now lies as it was held before. */
  layAsHeld(): void
  /** Only turns it, for a screen that lays itself out; `applyOrient` gives all back afterwards. */
  turnApp(landscape: boolean): Readonly<PageTurn>
  /** How the app lies now. */
  pageTurn(): Readonly<PageTurn>
  padScreen(): boolean
  /** The player of a tablet should be asked for a size. */
  uiSizeWanted(): boolean
  uiSizeOf(): UiSize
  /** Shows a size that is not chosen yet; null goes back to the chosen one. */
  previewUiSize(size: UiSize | null): void
}

export interface PageTurn {
  rotation: Rotation
  /** page pixels for one of the app's, 1 on phones */
  scale: number
}

declare global {
  /** False: players of tablets are never asked for a size. */
  var __VQ_UI_SIZE_PROMPT__: unknown
}

/** @param portraitOnly the channel knows no landscape */
export function createOrientation(game: Game, portraitOnly: boolean): Orientation {
  const turn: PageTurn = { rotation: 0, scale: 1 }
  let preview: UiSize | null = null
  let tablet: boolean | null = null
  /** how the page lay when it was last laid out, and whether it has turned since the app last followed */
  let wasWide: boolean | null = null
  let hasTurned = false

  const padScreen = (): boolean => isTablet(window.innerWidth, window.innerHeight)
  const uiSizeOf = (): UiSize => preview ?? (game.data.career.uiSize || 'mid')

  /** Some hosts turn or lock the screen themselves, and say how it is now. */
  function wantsLandscape(wide: boolean): boolean {
    const { land, orientSet } = game.data.career
    const wanted = !portraitOnly && (orientSet ? land : wide)
    const host = game.channel.orientation?.setPreferred(orientSet || portraitOnly ? wanted : null)
    return typeof host === 'boolean' ? host : wanted
  }

  /** A page that turns tells how the phone is held: but for a drive, nothing is left on its side. */
  function turnWithPage(wide: boolean): void {
    hasTurned ||= wasWide !== null && wasWide !== wide
    wasWide = wide
    if (!hasTurned || game.mode === 'drive' || game.transactions.open) return
    hasTurned = false
    const { career } = game.data
    if (portraitOnly || !career.orientSet || career.land === wide) return
    career.land = wide
    void game.saves.saveIfPossible()
  }

  function transformApp(width: number, height: number): void {
    const { rotation, scale } = turn
    const root = document.documentElement.classList
    root.toggle('rot', rotation !== 0)
    root.toggle('uik', scale > 1)
    const { style } = element('app')
    const changed = rotation !== 0 || scale > 1
    const shift = { 1: `translate(${width}px,0) rotate(90deg)`, 0: '', [-1]: `translate(0,${height}px) rotate(-90deg)` }
    style.width = changed ? `${(rotation ? height : width) / scale}px` : ''
    style.height = changed ? `${(rotation ? width : height) / scale}px` : ''
    style.transform = `${shift[rotation]}${scale > 1 ? ` scale(${scale})` : ''}`
  }

  /** The choice of the size comes and goes with the tablet: a split screen can make a phone of it. */
  function refreshSettings(): void {
    const before = tablet
    tablet = padScreen()
    if (before === null || before === tablet) return
    if (game.mode !== 'drive') {
      if (game.home.sheetOpen()) game.home.render()
    } else if (game.paused && !game.cockpit.editMode()) game.pausePanel.show()
  }

  function applyOrient(): void {
    if (game.delivery?.open) {
      game.delivery.resize()
      return
    }
    game.cockpit.clearInput()
    const { innerWidth: width, innerHeight: height } = window
    const wide = width > height
    turnWithPage(wide)
    const landscape = wantsLandscape(wide)
    turn.rotation = landscape === wide ? 0 : landscape ? 1 : -1
    turn.scale = pageScale(width, height, uiSizeOf())
    transformApp(width, height)
    game.cockpit.layout()
    refreshSettings()
  }

  function layAsHeld(): void {
    if (hasTurned && game.mode !== 'drive') applyOrient()
  }

  function turnApp(landscape: boolean): PageTurn {
    const { innerWidth: width, innerHeight: height } = window
    const app = element('app')
    void game.channel.orientation?.setPreferred(landscape)
    turn.rotation = landscape === width > height ? 0 : landscape ? 1 : -1
    turn.scale = 1
    transformApp(width, height)
    app.classList.toggle('land', landscape)
    // Those of an enlarged app.
    for (const side of ['top', 'right', 'bottom', 'left']) app.style.removeProperty(`--safe-area-inset-${side}`)
    return turn
  }

  return {
    applyOrient,
    layAsHeld,
    turnApp,
    pageTurn: () => turn,
    padScreen,
    uiSizeWanted: () => padScreen() && !game.data.career.uiSize && globalThis.__VQ_UI_SIZE_PROMPT__ !== false,
    uiSizeOf,
    previewUiSize(size) {
      preview = size
      applyOrient()
    },
  }
}
