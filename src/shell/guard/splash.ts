// What covers the page until the game is there. It begins in the light colours of the app around it, turns dark once the
// files have come, and only then fades: it never vanishes half-way between the two.

/** ms that the colours take to change, for pages in the background, where no transition ends */
const DUSK = 600
const FADE = 300

const LOADING = '正在加载资源'

export interface Splash {
  /** @param percent never falls */
  paint(text?: string, percent?: number): void
  /** One button under the text; without a label it goes. */
  offer(label?: string | null, press?: () => void): void
  darken(): void
  /** Fades out as soon as it is dark. */
  close(): void
  remove(): void
  /** keeps it although it is fading */
  stay(): void
  /** there, and not about to go */
  readonly open: boolean
}

export function createSplash(element: HTMLElement | null, removed: () => void): Splash {
  const root = document.documentElement
  let splash = element
  let percent = 0
  let closing = false
  let dusk: 'no' | 'falling' | 'dark' = 'no'
  let removal = 0
  let button: HTMLButtonElement | null = null

  function paint(text = LOADING, value = percent): void {
    if (!splash) return
    percent = Math.max(percent, Math.min(100, Math.round(value)))
    splash.setAttribute('data-progress', String(percent))
    splash.setAttribute('aria-valuenow', String(percent))
    splash.querySelector<HTMLElement>('.bs-bar i')!.style.width = `${percent}%`
    splash.querySelector('.bs-text')!.textContent = `${text} ${percent}%`
  }

  function remove(): void {
    clearTimeout(removal)
    if (!splash) return
    splash.remove()
    splash = null
    removed()
  }

  function fade(): void {
    splash?.classList.add('done')
    removal = window.setTimeout(remove, FADE)
  }

  function fallen(): void {
    if (dusk !== 'falling') return
    dusk = 'dark'
    if (closing) fade()
  }

  function darken(): void {
    if (!splash || dusk !== 'no') return
    dusk = 'falling'
    splash.classList.add('dusk')
    root.classList.remove('booting')
    splash.addEventListener('transitionend', event => {
      if (event.target === splash && event.propertyName === 'background-color') fallen()
    })
    setTimeout(fallen, DUSK)
  }

  return {
    paint,
    darken,
    remove,
    stay: () => clearTimeout(removal),
    get open() {
      return splash !== null && !closing
    },

    close() {
      if (!splash || closing) return
      paint('准备就绪', 100)
      closing = true
      if (dusk === 'dark') fade()
      else darken()
    },

    offer(label, press) {
      if (!splash) return
      if (!label) {
        button?.remove()
        button = null
        return
      }
      if (!button) {
        button = document.createElement('button')
        button.type = 'button'
        button.className = 'bs-action'
        splash.appendChild(button)
      }
      const offered = button
      offered.textContent = label
      offered.disabled = false
      offered.onclick = () => {
        offered.disabled = true
        press?.()
      }
    },
  }
}
