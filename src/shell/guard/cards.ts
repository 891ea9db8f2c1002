// Cards that explain why there is no game. They are made of text alone, for their lines come from anywhere.

export interface Card {
  title: string
  /** "\n" begins a new line */
  text: string
  /** what a player can photograph and send */
  details: string[]
}

function part(host: Element, tag: string, className: string, text = ''): HTMLElement {
  const element = document.createElement(tag)
  element.className = className
  element.textContent = text
  host.appendChild(element)
  return element
}

/** Covers the page for good. */
export function showCard({ title, text, details }: Card): void {
  const cover = part(document.body, 'div', '')
  cover.id = 'fatal'
  const card = part(cover, 'div', 'fatal-card')
  part(card, 'h1', '', title)
  part(card, 'p', '', text)
  const reload = part(card, 'button', 'fatal-reload', '重新加载')
  reload.onclick = () => {
    try {
      location.reload()
    } catch {
      // The host forbids it: the card stays.
    }
  }
  part(card, 'pre', '', details.join('\n'))
}

/** A line over the game; without a text it goes. */
export function notice(text?: string | null): void {
  const strip = document.getElementById('notice') ?? part(document.body, 'div', '')
  strip.id = 'notice'
  strip.textContent = text ?? ''
  strip.hidden = !text
}

type Kind = 'webgl2' | 'webgl'
const AVAILABLE = '可用'

/** A device gives out only a few contexts. */
const release = (gl: WebGLRenderingContext): void => gl.getExtension('WEBGL_lose_context')?.loseContext()

export function hasWebGL2(): boolean {
  try {
    const gl = document.createElement('canvas').getContext('webgl2')
    if (gl) release(gl)
    return !!gl
  } catch {
    return false
  }
}

/** Whether a kind of 3D context can be had, with the name of the graphics chip or the reason against it. */
export function webglDetails(kind: Kind): string {
  let reason = ''
  try {
    const canvas = document.createElement('canvas')
    canvas.addEventListener('webglcontextcreationerror', event => {
      reason = (event as WebGLContextEvent).statusMessage
    })
    const gl = canvas.getContext(kind) as WebGLRenderingContext | null
    if (!gl) return `不可用${reason && `（${reason}）`}`
    const names = gl.getExtension('WEBGL_debug_renderer_info')
    const chip = gl.getParameter(names ? names.UNMASKED_RENDERER_WEBGL : gl.RENDERER)
    release(gl)
    return AVAILABLE + (chip ? ` · ${chip}` : '')
  } catch (error) {
    return `异常（${(error as Error).message}）`
  }
}
