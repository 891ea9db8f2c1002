// The first thing that runs. Whatever goes wrong while the game starts becomes something that the player can read and act
// on. It must work where nothing else does, on engines that can't even parse the game: it is built into a script of its
// own, asks for nothing but what every browser has, and speaks with the game through the page global alone.
import type { Guard } from '../start/boot'
import { type Card, hasWebGL2, notice, showCard, webglDetails } from './cards'
import {
  bookReload,
  bytesToCome,
  fileName,
  forgetReloads,
  gameScripts,
  isDone,
  markDone,
  needed,
  reloadText,
} from './files'
import { probeLayout } from './gaps'
import { addMissing } from './missing'
import { createSplash } from './splash'

/** ms without any progress */
const STALLED = 20_000
/** Bytes a ms on the slowest line that is to get through, 128 kbit/s: a large file gives no sign of life until its end. */
const SLOWEST = 16
/** ms from the message to the reload, and then to the card where a host ignores reloads */
const RELOAD_AFTER = 1000
const GIVE_UP_AFTER = 6000
/** share of the bar that the files fill */
const FILES = 90

const MISSING = '启动资源未就绪：'
const OLD_ENGINE = /SyntaxError|Unexpected|is not defined|Invalid or unexpected token/i

const messageOf = (error: unknown): string => {
  const { message } = (error ?? {}) as { message?: unknown }
  return String(message || error || '未知错误')
}

function explain(message: string, webgl2: boolean): string {
  if (message.indexOf(MISSING) === 0) {
    return '游戏资源没有完整加载，暂时无法启动。\n请退出后重新打开；如果仍然失败，请把下面的资源名称截图发给作者。'
  }
  const update = '「Android System WebView」/「Chrome」升到最新'
  if (!webgl2) return `这台手机不支持 WebGL 2，3D 画面出不来，暂时玩不了。\n换一台手机，或到应用商店把${update}后再试。`
  if (OLD_ENGINE.test(message)) {
    return `这台手机的浏览器内核版本太旧，游戏没能加载。\n到应用商店把${update}（或做一次系统更新）后再试。`
  }
  return '启动时出了错。\n退出后重新打开试一次；还不行的话把下面这段截图发给作者。'
}

const STOPPED = [
  '为了不把出错时的进度存坏，这次没有继续保存。',
  '点「重新加载」从上次保存的进度接着玩；还不行的话把下面这段截图发给作者。',
].join('\n')

/** @param folder where the game's own scripts lie, relative to the page */
export function startGuard(folder: string): void {
  const page = window as unknown as { VQ?: Partial<Guard> & { buildProfile?: { edition?: string } } }
  const vq = page.VQ ?? {}
  page.VQ = vq
  const base = new URL(folder, document.baseURI).href
  const splash = createSplash(document.getElementById('boot-splash'), settle)
  let shown = false
  let reloading = false
  let stage = ''
  let stall = 0
  let total = 0
  let done = 0

  const over = (): boolean => !!vq.ready || !!vq.bootFailed || shown

  function present(card: Card): void {
    shown = true
    showCard(card)
    settle()
  }

  function fatal(error: unknown, where = 'script'): void {
    if (shown || vq.ready || reloading) return
    vq.bootFailed = true
    const message = messageOf(error)
    const webgl2 = hasWebGL2()
    splash.remove()
    present({
      title: `Velmora${vq.buildProfile?.edition ?? 'Tessaline'}打不开`,
      text: explain(message, webgl2),
      details: [
        `${where}: ${message}`,
        `WebGL2: ${webgl2 ? '可用' : webglDetails('webgl2')}`,
        ...(webgl2 ? [] : [`WebGL1: ${webglDetails('webgl')}`]),
        navigator.userAgent,
      ],
    })
    console.error(`[boot] ${where}: ${message}`)
  }

  function runtimeFailure(error: unknown, where = 'runtime', text = STOPPED): void {
    if (shown) return
    const message = messageOf(error)
    present({ title: '游戏出错了，已暂停', text, details: [`${where}: ${message}`, navigator.userAgent] })
    console.error(`[runtime] ${where}: ${message}`)
  }

  function failFile(address: string, detail: string): void {
    if (over()) return
    vq.bootFailed = true
    const name = fileName(address)
    const giveUp = () => {
      reloading = false
      fatal(`${MISSING}${name}（${detail}）`, name)
    }
    const attempt = bookReload()
    if (!attempt) {
      giveUp()
      return
    }
    reloading = true
    splash.stay()
    splash.paint(reloadText(attempt))
    setTimeout(() => {
      try {
        location.reload()
      } catch {
        giveUp()
      }
    }, RELOAD_AFTER)
    setTimeout(giveUp, GIVE_UP_AFTER)
  }

  /** Begins to wait anew for the next sign of life. */
  function progress(): void {
    clearTimeout(stall)
    if (splash.open) stall = window.setTimeout(stalled, STALLED + bytesToCome() / SLOWEST)
  }

  function stalled(): void {
    if (vq.bootFailed || shown || reloading) return
    const late = gameScripts().filter(script => !isDone(script))[0]
    if (late) failFile(late.src, '加载超时')
    else if (!stage) vq.bootDone?.()
    else {
      splash.paint(`正在${stage}，比平时慢，请稍候`)
      progress()
    }
  }

  function count(script: HTMLScriptElement): void {
    if (!splash.open || reloading || isDone(script)) return
    total = total || gameScripts().length
    markDone(script)
    done++
    const all = done >= total
    splash.paint(all ? '正在读取存档' : undefined, (done / total) * FILES)
    progress()
    if (!all) return
    splash.darken()
    // The last file starts the game, in the moment in which it arrives.
    if (!over()) failFile(script.src, '未完成初始化')
  }

  function onFile({ target, type }: Event): void {
    const address = type === 'error' && needed(target)
    if (address) failFile(address, '加载失败')
    const script = gameScripts().filter(script => script === target)[0]
    if (script) count(script)
  }

  /** The address under the game's own folder at which an error was thrown. Hosts wrap calls and report their own file. */
  function ownAddress({ filename, error }: ErrorEvent): string {
    if (filename.indexOf(base) === 0) return filename
    const stack = String((error as Error | undefined)?.stack ?? '')
    const at = stack.indexOf(base)
    return at < 0 ? '' : base + /^[^\s:?)]*/.exec(stack.slice(at + base.length))![0]
  }

  function onError(event: ErrorEvent): void {
    const { error, message, filename, lineno } = event
    const own = ownAddress(event)
    if (own) {
      const line = own === filename && lineno ? `:${lineno}` : ''
      fatal(error ?? message ?? event, fileName(own) + line)
    } else if (!vq.ready && !vq.bootFailed) {
      console.warn(`[boot] 页面外部脚本出错，已忽略：${message} @ ${filename}:${lineno || 0}`)
    }
  }

  /** Nothing more to wait for, and nothing more to watch once the game runs or a card is shown. */
  function settle(): void {
    clearTimeout(stall)
    if (!vq.ready && !shown) return
    document.removeEventListener('load', onFile, true)
    document.removeEventListener('error', onFile, true)
  }

  Object.assign(vq, {
    bootFailed: false,
    fatal,
    runtimeFailure,
    notice,
    bootAction: splash.offer,
    bootPending: () => splash.open,
    bootStage(text: string) {
      stage = text
      progress()
      if (total && done >= total && splash.open) splash.paint(`正在${text}`)
    },
    bootDone() {
      if (vq.bootFailed) return
      if (vq.ready) forgetReloads()
      splash.close()
      clearTimeout(stall)
    },
  } satisfies Guard)

  document.addEventListener('load', onFile, true)
  document.addEventListener('error', onFile, true)
  window.addEventListener('error', event => event instanceof ErrorEvent && onError(event))
  // The scripts stand behind the guard: their sizes are known once the page has been read.
  document.addEventListener('readystatechange', progress)
  progress()
  addMissing()
  probeLayout()
}
