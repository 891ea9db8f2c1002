// How the app lies on the page: turned for the way the player wants to hold his phone, and enlarged on tablets.
import { element } from '../kit/element'
import './orientation.css'
import type { Game } from '../../shell/game'
import type { Rotation } from './geometry/screen'
import { isTablet, pageScale, type UiSize } from './geometry/ui-scale'

export interface Orientation {
  /**
   * Turns and scales the app, and lays the screen out. Ends every held control: no gesture spans two layouts. A drive lies
   * as the player has chosen. So does all else until his page turns: from then on that lies as he holds his phone.
   */
  applyOrient(): void
  /** The same after a drive, which may have lain otherwise than what follows it. */
  layAsHeld(): void
  /** The same when he has just chosen, which he wants to see. */
  layAsChosen(): void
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
  /** how the page lay when it was last looked at, and whether it has turned since the player chose: a locked phone's never does */
  let wasWide: boolean | null = null
  let hasTurned = false

  const padScreen = (): boolean => isTablet(window.innerWidth, window.innerHeight)
  const uiSizeOf = (): UiSize => preview ?? (game.data.career.uiSize || 'mid')

  /** Some hosts turn or lock the screen themselves, and say how it is now. */
  function wantsLandscape(wide: boolean): boolean {
    const { land, orientSet } = game.data.career
    const isChosen = orientSet && (game.mode === 'drive' || !hasTurned)
    const wanted = !portraitOnly && (isChosen ? land : wide)
    const host = game.channel.orientation?.setPreferred(orientSet || portraitOnly ? wanted : null)
    return typeof host === 'boolean' ? host : wanted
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
    const { innerWidth: width, innerHeight: height } = window
    const wide = width > height
    hasTurned ||= wasWide !== null && wasWide !== wide
    wasWide = wide
    if (game.delivery?.open) {
      game.delivery.resize()
      return
    }
    game.cockpit.clearInput()
    const landscape = wantsLandscape(wide)
    turn.rotation = landscape === wide ? 0 : landscape ? 1 : -1
    turn.scale = pageScale(width, height, uiSizeOf())
    transformApp(width, height)
    game.cockpit.layout()
    refreshSettings()
    game.home.refresh()
    game.cityKing?.sheet?.render()
  }

  function layAsHeld(): void {
    if (hasTurned && game.mode !== 'drive') applyOrient()
  }

  function layAsChosen(): void {
    hasTurned = false
    applyOrient()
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
    layAsChosen,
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
