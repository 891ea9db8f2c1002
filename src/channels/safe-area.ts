// Keeps the four page variables right that hold everything clear of notches, corners and bars. The browser knows best, then
// the host, then the size of the phone.
import { deviceInsets, EDGES, type EdgeInsets, hostInsets, NO_INSETS, type WindowInfo } from './insets'

export interface SafeAreaInfo {
  mode: string
  /** where the applied insets came from */
  source: 'none' | 'env' | 'host' | 'device' | 'viewport'
  env: EdgeInsets
  host: EdgeInsets | null
  /** null while the browser or the host knows */
  floor: EdgeInsets | null
  /** null before the first update */
  applied: EdgeInsets | null
}

export interface SafeArea {
  /** the live record, not a copy */
  info(): SafeAreaInfo
  /** Looks again, and tells the window when something has changed. */
  update(): void
}

interface Options {
  mode?: 'auto' | 'off'
  /** false: phones are not told by their size */
  deviceFallback?: boolean
}

const ANSWERS = ['getWindowInfo', 'getSystemInfoSync'] as const
const NEWS = ['onWindowResize', 'onDeviceOrientationChange'] as const

/** Some hosts know their window. */
type HostWindow = Partial<
  Record<(typeof ANSWERS)[number], () => WindowInfo> & Record<(typeof NEWS)[number], (tell: () => void) => void>
>

/** ms until later looks: bars settle in several steps */
const LATER = [120, 350, 800]
const CHANGED = 'vq-safe-area-change'

const hostWindow = (): HostWindow | undefined => (globalThis as { pim?: HostWindow }).pim

const pageSize = () => ({ width: window.innerWidth, height: window.innerHeight })

function addProbe(): HTMLElement {
  const probe = document.createElement('div')
  probe.setAttribute('aria-hidden', 'true')
  probe.style.cssText =
    'position:fixed;top:0;left:0;width:0;height:0;visibility:hidden;pointer-events:none;box-sizing:content-box;' +
    EDGES.map(edge => `padding-${edge}:env(safe-area-inset-${edge},0px)`).join(';')
  document.body.append(probe)
  return probe
}

function addReadings(): HTMLElement {
  const block = document.createElement('pre')
  block.style.cssText =
    'position:fixed;top:50%;left:50%;z-index:999;transform:translate(-50%,-50%);margin:0;padding:8px;' +
    'background:#000c;color:#fff;font:12px/1.5 monospace;pointer-events:none'
  document.body.append(block)
  return block
}

function readBrowser(probe: HTMLElement): EdgeInsets {
  const style = getComputedStyle(probe)
  const read = (edge: string) => Number.parseFloat(style.getPropertyValue(`padding-${edge}`)) || 0
  return { top: read('top'), right: read('right'), bottom: read('bottom'), left: read('left') }
}

/** The first answer that makes sense. It is always that of the upright screen. */
function readHost(): EdgeInsets | null {
  const page = pageSize()
  const host = hostWindow()
  if (!host || page.width > page.height) return null
  for (const name of ANSWERS) {
    try {
      const insets = hostInsets(host[name]?.(), page)
      if (insets) return insets
    } catch {
      // The next one may know, or the next look.
    }
  }
  return null
}

function describe(info: SafeAreaInfo): string {
  const { source, env, host, floor, applied } = info
  const line = (label: string, insets: EdgeInsets | null) =>
    `${label.padEnd(6)} ${insets ? EDGES.map(edge => insets[edge]).join(' / ') : '-'}`
  return [
    'safe area  top / right / bottom / left',
    line('env', env),
    line('host', host),
    line('floor', floor),
    line('apply', applied),
    `screen ${screen.width}x${screen.height}  inner ${window.innerWidth}x${window.innerHeight}`,
    `source ${source}`,
    navigator.userAgent.slice(0, 60),
  ].join('\n')
}

export function installChannelSafeArea({ mode = 'auto', deviceFallback = true }: Options = {}): SafeArea {
  const info: SafeAreaInfo = { mode, source: 'none', env: { ...NO_INSETS }, host: null, floor: null, applied: null }
  if (mode === 'off' || typeof document === 'undefined' || typeof getComputedStyle === 'undefined') {
    return { info: () => info, update() {} }
  }

  const probe = addProbe()
  const readings = new URLSearchParams(location.search).has('vq-safe-area') ? addReadings() : null
  const written: Partial<Record<string, string>> = {}
  const heard: Partial<Record<string, unknown>> = {}
  let later: number[] = []

  /** The host may come, or change, after the page. */
  function hearHost(): void {
    const host = hostWindow()
    for (const name of NEWS) {
      const register = host?.[name]
      if (!register || heard[name] === register) continue
      heard[name] = register
      try {
        register.call(host, refresh)
      } catch {
        delete heard[name]
      }
    }
  }

  function floor(): EdgeInsets {
    if (!deviceFallback) return NO_INSETS
    const { width, height } = screen
    return deviceInsets({ screen: { width, height }, page: pageSize(), userAgent: navigator.userAgent }, info.floor)
  }

  /** Without a variable the page follows the browser. */
  function write(insets: EdgeInsets | null): void {
    for (const edge of EDGES) {
      const text = insets?.[edge] ? `${insets[edge]}px` : ''
      if (written[edge] === text) continue
      written[edge] = text
      const name = `--safe-area-inset-${edge}`
      if (text) document.documentElement.style.setProperty(name, text)
      else document.documentElement.style.removeProperty(name)
    }
  }

  function update(): void {
    hearHost()
    const before = info.applied
    info.env = readBrowser(probe)
    info.host = readHost()
    const known = EDGES.some(edge => info.env[edge] > 0)
    info.floor = known || info.host ? null : floor()
    info.source = known ? 'env' : info.host ? 'host' : deviceFallback ? 'device' : 'viewport'
    const told = info.host ?? info.floor ?? NO_INSETS
    const applied = { ...info.env }
    if (!known) for (const edge of EDGES) applied[edge] = Math.ceil(told[edge])
    write(known ? null : applied)
    info.applied = applied
    if (readings) readings.textContent = describe(info)
    if (before && EDGES.some(edge => before[edge] !== applied[edge])) window.dispatchEvent(new Event(CHANGED))
  }

  function refresh(): void {
    for (const timer of later) clearTimeout(timer)
    update()
    later = LATER.map(ms => window.setTimeout(update, ms))
  }

  for (const event of ['resize', 'orientationchange', 'pageshow']) window.addEventListener(event, refresh)
  document.addEventListener('visibilitychange', () => document.hidden || refresh())
  refresh()
  return { info: () => info, update }
}
