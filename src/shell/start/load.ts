// The save is read once at the start. What could not be read is never written over: the game then begins on a new save
// beside it and looks for the old one in the background.
import { buildProfile } from '../../core/build-profile'
import { readChallenge } from '../../social/challenge'
import type { Clock } from '../clock'
import { newDemo } from '../frame/demo'
import type { Game } from '../game'
import type { Page } from '../page'
import { newGame } from '../save/defaults'
import { parseSave } from '../save/parse'
import { giveUpKeepsakes, inspect } from '../save/rules'
import type { ReadResult } from '../storage/reading'
import { createSearch, SLOW_READ } from './search'

export interface LoadFailure {
  /** what was being done */
  stage: string
  message: string
  /** the save had been read */
  startup: boolean
  newer: boolean
  kind?: 'newer' | 'damaged' | 'read'
}

export interface LoadStatus {
  waiting: boolean
  failure: LoadFailure | null
  diagnostics: string
  invalidSaves: { label: string; raw: string }[]
  actions: ('save-retry' | 'save-help' | 'reset-game')[]
}

export interface Loading {
  /** why there is no save in memory, or null */
  readonly failure: LoadFailure | null
  forgetFailure(): void
  /** the save is still what it was when the first screen came */
  untouched(): boolean
  /** @param retry the player asks to read again, with more patience */
  load(retry?: boolean): Promise<void>
  /** The page is visible again: looks at once for a save that could not be read. */
  recheckNow(): void
  /** Offers the progress that was found later. True when the save help opened for it. */
  promptFound(): boolean
  /** Makes sound, look and quality what the career says. */
  applySettings(): void
}

/** ms between two looks whether the splash has gone */
const SPLASH = 400
const CHALLENGED = '收到一条评论区的挑战！'
const GIVEN_UP = '有一条旧记录读不懂，已经清掉；原来的存档另存了一份，可以在存档帮助里换回'

function messageOf(error: unknown): string {
  const { message, errMsg } = (error ?? {}) as { message?: unknown; errMsg?: unknown }
  return String(message || errMsg || '未知异常').slice(0, 160)
}

/** What the player can do about a save that is not there. A save that may be sound is never offered for a reset. */
function actionsFor(failure: LoadFailure): LoadStatus['actions'] {
  if (failure.newer) return ['save-retry']
  if (failure.startup || failure.kind === 'read') return ['save-retry', 'save-help']
  return ['save-retry', 'save-help', 'reset-game']
}

export function createLoading(game: Game, clock: Clock, page: Page): Loading {
  const search = createSearch(game, clock)
  let busy = false
  let failure: LoadFailure | null = null
  let stage = ''
  let asLoaded: string | null = null

  function applySettings(): void {
    const { sound, cockpit, data } = game
    const { career } = data
    sound.setOn(career.sound)
    sound.setMusicOn(career.music)
    sound.setVolumes(career.soundVolumes)
    sound.hornKind = career.horn
    game.quality.apply()
    cockpit.applyLook(career)
    cockpit.applyOrient()
  }

  async function readSave(retry: boolean): Promise<ReadResult> {
    const { storage, boot } = game
    stage = '初始化存储'
    boot.stage('准备存储')
    await storage.init(retry)
    stage = '读取存档'
    boot.stage('读取存档')
    const result = await storage.readSave(parseSave, retry ? SLOW_READ : undefined)
    const patient = !retry && result.status === 'empty' && result.provisional
    const read = patient ? await storage.readSave(parseSave, SLOW_READ) : result
    return game.cloud?.prepare(read) ?? read
  }

  async function enter(result: Exclude<ReadResult, { status: 'error' }>): Promise<void> {
    const { storage, saves, home, boot } = game
    stage = '准备进度'
    asLoaded = null
    game.data = result.status === 'loaded' ? result.data : newGame()
    const isLighter = result.status === 'loaded' && giveUpKeepsakes(game.data)
    if (isLighter) storage.keepBeside(result.raw, `record-${clock.now().toString(36)}`)
    saves.loaded = true
    saves.settled()
    home.checkLog(result.status === 'loaded')
    stage = '恢复设置'
    applySettings()
    stage = '生成场景'
    game.demo = newDemo(game.data.career)
    stage = '确认存档'
    const sound = inspect('bus', game.data).ok && inspect('freight', game.data).ok
    if (result.status === 'loaded' && !storage.readWarning && sound) void saves.save()
    stage = '读取挑战'
    boot.stage('进入游戏')
    search.begin()

    const challenge = buildProfile.share !== false && readChallenge(page.address(), await game.share?.launchSnapshot())
    if (challenge) {
      game.data.challenge = challenge
      void saves.save()
    }
    stage = '进入游戏'
    await game.mainParts.loadForSave()
    game.firstScreen.start()
    asLoaded = JSON.stringify(game.data)
    boot.done()
    if (isLighter) announce(GIVEN_UP, 'info')
    if (challenge) announce(CHALLENGED, 'good')
    game.cloud?.started(result)
    game.firstScreen.prepareScene()
  }

  /** Under the splash nobody would read it. */
  function announce(text: string, tone: 'info' | 'good'): void {
    if (game.boot.covered()) clock.after(SPLASH, () => announce(text, tone))
    else game.cockpit.toast(text, tone)
  }

  function showError(): void {
    game.firstScreen.leavePick()
    game.mode = 'garage'
    showStatus(false)
    game.boot.done()
  }

  function showStatus(waiting: boolean): void {
    const { storage, home } = game
    home.showLoadStatus({
      waiting,
      failure,
      diagnostics: waiting ? '' : storage.diagnostics(),
      invalidSaves: waiting ? [] : storage.invalidSaves(),
      actions: waiting || !failure ? [] : actionsFor(failure),
    })
  }

  async function load(retry = false): Promise<void> {
    if (busy) return
    busy = true
    failure = null
    game.saves.loaded = false
    game.storage.onChange = game.saves.updateStatus
    if (retry) showStatus(true)
    try {
      const result = await readSave(retry)
      if (result.status === 'error') {
        const { newer, kind, reason } = result
        failure = { stage, message: reason, startup: false, newer, kind }
      } else await enter(result)
    } catch (error) {
      console.error('[load]', error)
      const startup = game.saves.loaded
      failure = { stage, message: messageOf(error), startup, newer: false, ...(!startup && { kind: 'read' }) }
      game.saves.loaded = false
      game.storage.canSave = false
    }
    busy = false
    if (failure) showError()
  }

  return {
    get failure() {
      return failure
    },
    forgetFailure() {
      failure = null
    },
    untouched: () => asLoaded === null || asLoaded === JSON.stringify(game.data),
    load,
    promptFound: search.promptFound,
    recheckNow: search.now,
    applySettings,
  }
}
