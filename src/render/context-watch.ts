// A phone may take the graphics context away at any moment, and usually gives it back. Meanwhile the player reads why he
// sees nothing; when it stays away while he watches, the game stops with a card.
import type { FetchPicture } from './sky/pictures/wish'

/** ms in view without a picture */
const LOST_MS = 20_000

const NOTICE = '画面暂时丢失，正在恢复……'
const CARD = '画面丢失后一直没有恢复。\n点「重新加载」重新打开，已保存的进度都在。'

/** What the renderer asks of the page around it. */
export interface RendererHost {
  /** a line over the game; none hides it */
  notice?(text?: string): void
  /** ends the game with a card that offers to load it again */
  haltGame?(error: Error, place: string, text: string): void
  /** without it the sky has no pictures */
  fetchPicture?: FetchPicture
}

export interface ContextWatch {
  readonly lost: boolean
}

export function watchContext(canvas: HTMLCanvasElement, host: RendererHost, restored: () => void): ContextWatch {
  const page = canvas.ownerDocument
  let lost = false
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Only time in view counts, and it starts anew each time the page is shown. */
  function count(): void {
    clearTimeout(timer)
    if (lost && !page.hidden) timer = setTimeout(giveUp, LOST_MS)
  }

  function giveUp(): void {
    host.haltGame?.(new Error(`WebGL context not restored in ${LOST_MS / 1000}s`), 'webgl', CARD)
  }

  canvas.addEventListener('webglcontextlost', event => {
    event.preventDefault()
    lost = true
    host.notice?.(NOTICE)
    count()
  })
  canvas.addEventListener('webglcontextrestored', () => {
    lost = false
    count()
    restored()
    host.notice?.()
  })
  page.addEventListener('visibilitychange', count)

  return {
    get lost() {
      return lost
    },
  }
}
