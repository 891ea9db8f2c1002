// One advert at a time: it plays, it pays, and what it paid is saved. The blessing goes straight into the live save, for a
// transaction would replace the shift that goes on meanwhile. It only ever adds: a save that failed is simply repeated.
import type { AdResult, RewardedAds } from '../../channels/rewarded-ad'
import type { Game } from '../../shell/game'
import { activeKinds, type BuffId, claim, info, shiftState } from '../../social/ad-buffs'
import { buffStatus, type Claim } from './models/buffs'
import { adCareer, blessedShift, shiftNow, totalsNow } from './moment'

export interface Claims {
  /** the advert or the save that is under way */
  readonly open: Claim | null
  /** an advert covers the page */
  readonly playing: boolean
  /** the kind that was blessed a moment ago, and how often any was */
  fresh(): { id: BuffId; n: number } | null
  watch(id: BuffId): Promise<void>
  retry(): void
  /** The live save was written, with whatever it held. */
  saved(): void
}

interface ClaimsView {
  refresh(): void
  say(text: string, tone: 'good' | 'info'): void
}

/** ms between two looks whether a transaction has ended */
const LOOK_AGAIN = 200
/** ms for which a new blessing is lit */
const FRESH = 1500

const OUTCOMES = { now: '已加身，本班生效', resume: '已存下，继续本班时生效', stored: '已存下，下一班生效' }
const NOT_NOW = '现在领不了，看看次数'
const NO_VIDEO = '暂时没有可看的广告，稍后再试'
const UNFINISHED = '广告没看完，加护未成'

async function show(ads: RewardedAds): Promise<AdResult> {
  try {
    return await ads.showRewarded()
  } catch {
    return { ok: false, reason: 'exception' }
  }
}

export function createClaims(game: Game, ads: RewardedAds, view: ClaimsView): Claims {
  let open: Claim | null = null
  let fresh = { id: 'income' as BuffId, n: 0, at: Number.NEGATIVE_INFINITY }
  let playing = false
  /** adverts played; the end of an earlier one changes nothing */
  let plays = 0
  let closed: Promise<unknown> = Promise.resolve()

  /** The advert may stay on the screen after it has paid. */
  function awaitEnd(play: number): void {
    void closed
      .catch(() => {})
      .then(() => {
        if (play !== plays) return
        playing = false
        game.loop.restartClock()
        game.sound.hold(false)
      })
  }

  function drop(text: string): void {
    open = null
    view.say(text, 'info')
    view.refresh()
  }

  /** Blesses the shift for which the advert was watched, if it still runs; else one to come. */
  function bless({ id, paused, career: meant }: Claim): Claim['mode'] | null {
    const { career } = game.data
    const careerId = adCareer(game)
    const shift = blessedShift(game)
    const running = paused && careerId === meant && !(game.delivery?.open && shift?.kind !== 'delivery') ? shift : null
    const taken =
      (running && claim(career, running, careerId, id, totalsNow(game))) || claim(career, null, careerId, id, {})
    if (running && taken?.mode === 'now') shiftState(running).told = true
    const waits = taken?.mode === 'stored' && !paused && shift && !activeKinds(shift).includes(id)
    return waits ? 'resume' : (taken?.mode ?? null)
  }

  function take(claimed: Claim): void {
    if (game.transactions.open) {
      game.clock.after(LOOK_AGAIN, () => take(claimed))
      return
    }
    const mode = bless(claimed)
    if (!mode) {
      drop(info(claimed.id).name + NOT_NOW)
      return
    }
    open = { ...claimed, phase: 'saving', mode }
    void save()
  }

  async function save(): Promise<void> {
    view.refresh()
    const confirmed = await game.saves.saveIfPossible()
    if (open?.phase !== 'saving') return
    if (confirmed) {
      finish(open)
      return
    }
    open = { ...open, phase: 'error', failed: true }
    view.refresh()
  }

  function finish({ id, mode = 'stored' }: Claim): void {
    open = null
    view.say(info(id).name + OUTCOMES[mode], 'good')
    view.refresh()
    void closed
      .catch(() => {})
      .then(() => {
        game.sound.play('coin')
        fresh = { id, n: fresh.n + 1, at: game.clock.now() }
        view.refresh()
      })
  }

  return {
    get open() {
      return open
    },
    get playing() {
      return playing
    },
    fresh: () => (game.clock.now() - fresh.at < FRESH ? fresh : null),

    async watch(id) {
      const career = adCareer(game)
      const shift = shiftNow(game)
      if (open || game.transactions.open || !buffStatus(game.data.career, shift, career, id).ok) return
      const play = ++plays
      playing = true
      game.loop.restartClock()
      const claimed: Claim = { id, phase: 'playing', paused: !!shift, career }
      open = claimed
      view.refresh()
      game.sound.hold(true)

      const result = await show(ads)
      closed = (result.ok && result.closed) || Promise.resolve()
      awaitEnd(play)
      if (result.ok) take(claimed)
      else drop(result.message ?? (result.reason === 'no_fill' ? NO_VIDEO : UNFINISHED))
    },

    retry() {
      if (open?.phase !== 'error') return
      open = { ...open, phase: 'saving' }
      void save()
    },

    saved() {
      if (open?.phase === 'error') finish(open)
    },
  }
}
