// The family's home as the player uses it. Who he is, whom he lives with and ordinary wishes change in the live save;
// everything else is a transaction.
import { homeCareer } from '../../career/careers'
import { spend } from '../../career/ledger'
import type { Career, Save } from '../../career/record'
import { r1 } from '../../core/math'
import type { Game } from '../../shell/game'
import type { FamilyHome } from '../../ui/family/family'
import { chatFeed } from '../chat/chat'
import type { HomeItemId, Space } from '../home/catalogue'
import { apply, buyHousingWish, type HomeContext, housingWish, quote, reborn, refused } from '../home/commands'
import { errorText, isHousingWish, isWishOwned } from '../home/estate'
import { remarkOn } from '../home/remarks'
import { HH, type HouseholdId, type Who } from '../households'
import { pick } from '../new-home'
import type { FamilyRecord } from '../record'
import { readDad, readDog, readStory } from '../stories/stories'
import { format, spoken } from '../text'
import { DOG, type Wish } from '../wishes/wish-table'
import { grant, readBig, wish } from '../wishes/wishes'
import { FIRST_MESSAGES, type Fold, type HomeSnapshot, type HomeTab, newHomeState, projectHome } from './home-snapshot'
import type { HomePage } from './page'

export type HomeAct = (action: string, payload: unknown, snapshot: HomeSnapshot) => unknown
type Handler = (argument: string, payload: unknown, snapshot: HomeSnapshot) => unknown

/** ms that the family's word about a new piece lies over the room */
const REMARK_SHOWN = 4500
const MORE_MESSAGES = 20
/** ms after which a rider's streets are worked out, so that his next shift need not wait for them */
const WARM_UP = 1500

export const REBIRTH =
  '重生会清空住房、装修、家的成长进度、剩余房贷、家庭故事、心愿、车内纪念和四种职业的家人群记录；存款和本周小目标保留。'
const MORTGAGE_TERMS = '另有房贷 ¥33,000，每次收班还 ¥220，共 150 期。'

/** Kind and label of the transaction that reads a chapter, and what a driver on the road is told instead. */
const READING = {
  story: ['home-story', '保存家里的故事', '返回首页后再看家里的故事'],
  dad: ['dad-story', '保存爸的车本', '返回首页后再翻爸的车本'],
  dog: ['dog-story', '保存年糕的故事', '返回首页后再看年糕的故事'],
} as const

function payFor({ id, price }: Wish, career: Career): void {
  spend(career, 'wish', price)
  career.cash = r1(career.cash - price)
  grant(career.fam, id, career.days, career.homeApp)
}

function adopt({ career }: Save) {
  if (career.cash < DOG.price || isWishOwned(career, DOG.id)) return refused('INSUFFICIENT_FUNDS')
  payFor(DOG, career)
  return { ok: true, changed: true }
}

/** Somebody who drove before households could be chosen finds his own marked. */
const hasHistory = ({ log, busLog, freightLog, wishes }: FamilyRecord): boolean =>
  [log, busLog, freightLog, Object.keys(wishes)].some(({ length }) => length > 0)

export function createFamilyHome(game: Game, mount: (act: HomeAct) => HomePage): FamilyHome {
  const page = mount(act)
  let state = newHomeState()
  let scrolledBeforeSettings = 0
  let stopRemark: (() => void) | undefined
  let warmed = false

  const family = () => game.data.career.fam
  const driving = () => !!game.data.shift && game.mode !== 'garage'
  const tell = (text: string) => game.cockpit.toast(text, 'info')
  const save = () => void game.saves.save()

  function contextOf({ career }: Save): HomeContext {
    return { app: homeCareer(career), who: career.fam.who, hh: career.fam.hh, paused: game.mode === 'garage' }
  }

  function warmDeliveryNav(): void {
    if (warmed || !game.delivery || game.data.career.homeApp !== 'delivery') return
    warmed = true
    game.clock.after(WARM_UP, () => {
      try {
        game.delivery?.warmUp()
      } catch (error) {
        console.warn('[delivery]', error)
      }
    })
  }

  function project(): HomeSnapshot {
    const { data, delivery, share, transactions } = game
    return projectHome({
      save: data,
      state,
      driving: driving(),
      change: transactions.open,
      canShare: share?.possible ?? false,
      sharing: share?.inFlight ?? false,
      riderNetMinor: data.shift?.kind === 'delivery' && delivery ? delivery.pendingFamilyNetMinor() : null,
    })
  }

  function render(): void {
    page.show(project())
    warmDeliveryNav()
  }

  function change(more: Partial<typeof state>): void {
    state = { ...state, ...more }
    render()
  }

  const unfold = (fold: Fold, open = true) => change({ unfolded: { ...state.unfolded, [fold]: open } })

  /** Something came true: the room, the lists and the dashboard show it. */
  function celebrate(text: string): void {
    game.sound.play('coin')
    render()
    game.cockpit.renderKeeps()
    game.cockpit.toast(text, 'good')
  }

  const transact = (kind: string, label: string, mutation: (candidate: Save) => unknown, after: () => void) =>
    game.transactions.begin('home', kind, label, mutation, after)

  function hide(): void {
    stopRemark?.()
    state.bought = null
    page.hide()
  }

  function read(story: keyof typeof READING, turnPage: (family: FamilyRecord, app?: string) => unknown) {
    const [kind, label, notNow] = READING[story]
    if (driving()) return tell(notNow)
    const followFocus = page.followReader(story)
    return transact(
      kind,
      label,
      ({ career }) => turnPage(career.fam, career.homeApp),
      () => {
        unfold(story)
        game.cockpit.renderKeeps()
        followFocus()
      },
    )
  }

  function fileBigWish(id: string) {
    if (driving()) return tell('返回首页后再看')
    return transact(
      'big-wish',
      '保存心愿的那一天',
      ({ career }) => readBig(career.fam, id),
      () => {
        render()
        game.cockpit.toast('收进家庭相册了', 'good')
        page.lead(`[data-album="wish-${id}"] summary`, 'center')
      },
    )
  }

  function showRemark(id: HomeItemId): void {
    stopRemark?.()
    state.bought = { id, ...spoken(...remarkOn(id, family().hh), family()) }
    stopRemark = game.clock.after(REMARK_SHOWN, () => {
      state.bought = null
      if (page.isOpen()) render()
    })
  }

  function buy(id: string, _: unknown, snapshot: HomeSnapshot) {
    if (driving()) return tell(errorText(refused('ACTIVE_SHIFT')))
    if (!snapshot.picked) return
    const seen = snapshot.growth
    const now = quote(game.data.career, id)
    if (!now || (['revision', 'catalogVersion', 'balanceMinor'] as const).some(term => now[term] !== seen[term])) {
      tell('余额或价格已更新，请重新购买')
      return render()
    }
    if (now.status !== 'available')
      return tell(errorText(refused(now.missing.length ? 'LOCKED' : 'INSUFFICIENT_FUNDS')))
    const command = {
      kind: 'buy',
      itemId: id,
      expectedRevision: seen.revision,
      expectedCatalogVersion: seen.catalogVersion,
    } as const
    return transact(
      'buy',
      '购买正在保存',
      candidate => apply(candidate, command, contextOf(candidate)),
      () => {
        showRemark(now.id)
        celebrate('家里添好了新布置')
        page.reveal('.room-scene')
      },
    )
  }

  /** The row that was pressed is gone: the player is taken to what became of it. */
  function leadToOutcome(id: string): void {
    if (state.tab !== 'wish') return
    if (page.lead(`[data-act="home-big-read:${id}"]`)) page.reveal(`[aria-labelledby="home-big-${id}"]`, 'start')
    else page.lead(isHousingWish(id) ? '[data-group="house"] button' : '[data-act="home-wish-done-toggle"]')
  }

  function fulfil(id: string, confirmed: boolean): unknown {
    const { career } = game.data
    const wished = wish(id, family())
    if (!wished || isWishOwned(career, id) || career.cash < wished.price) return
    const name = format(wished.name, family())
    if (!confirmed) {
      const question = `花 ¥${wished.price}：${name}？${id === 'home' ? `\n${MORTGAGE_TERMS}` : ''}`
      return game.askConfirm(question, () => fulfil(id, true))
    }
    if (id === DOG.id) {
      if (driving()) return tell('返回首页后再领养年糕')
      return transact('dog-adopt', '保存领养进度', adopt, () => {
        state.unfolded.dog = true
        celebrate('年糕到家了，来看看第一次见面的故事')
      })
    }
    if (isHousingWish(id)) {
      return transact(
        'housing',
        '住房购买正在保存',
        candidate => buyHousingWish(candidate, id, contextOf(candidate)),
        () => {
          celebrate('住房条件已具备，可以布置我的家了')
          leadToOutcome(id)
        },
      )
    }
    payFor(wished, career)
    save()
    celebrate(`心愿实现：${name}`)
    leadToOutcome(id)
  }

  function born(_: string, payload: unknown): void {
    const { selected } = state
    if (!selected) return
    pick(family(), selected, game.data.career.homeApp, (payload as { petName?: string } | undefined)?.petName)
    state.settingsOpen = false
    save()
    celebrate(`重生成功：${format(HH[selected].name, family())}。家人群来消息了`)
    page.scrollTo(0)
  }

  const beginAnew = () =>
    transact(
      'reborn',
      '保存重生进度',
      ({ career }) => reborn(career),
      () => {
        change({ settingsOpen: false, unfolded: {}, selected: null, tab: 'home' })
        game.cockpit.renderKeeps()
        page.scrollTo(0)
      },
    )

  const toggle = (fold: Fold) => () => unfold(fold, !state.unfolded[fold])

  /** These go on while a change waits to be confirmed. */
  const looking: Record<string, Handler> = {
    'home-save-help': () => game.saveHelp.open(),
    'home-save-retry': () => game.transactions.retry(),
    'home-tab'(tab) {
      if (tab === state.tab) return
      change({ tab: tab as HomeTab })
      page.scrollTo(0)
    },
    'home-space': space => change({ space: space as Space }),
    'home-story-toggle': toggle('story'),
    'home-dog-toggle': toggle('dog'),
    'home-dad-toggle': toggle('dad'),
    'home-wish-done-toggle': toggle('wish-done'),
    'home-chat-more'() {
      const wanted = state.chatLimit === FIRST_MESSAGES ? MORE_MESSAGES : state.chatLimit + MORE_MESSAGES
      change({ chatLimit: Math.min(chatFeed(family()).length, wanted) })
    },
    'home-chat-collapse': () => change({ chatLimit: FIRST_MESSAGES }),
  }

  const changing: Record<string, Handler> = {
    'home-housing'() {
      change({ tab: 'wish' })
      page.lead(`[data-act="wish:${housingWish(family().hh)}"]`, 'center')
    },
    'home-big-read': fileBigWish,
    'home-story-read'(argument) {
      const [id, chapter] = argument.split(':')
      return read('story', (family, app) => readStory(family, id!, Number(chapter), app))
    },
    'home-dad-read': chapter => read('dad', (family, app) => readDad(family, Number(chapter), app)),
    'home-dog-read': chapter => read('dog', (family, app) => readDog(family, Number(chapter), app)),
    'home-buy': buy,
    'home-settings'() {
      scrolledBeforeSettings = page.scrolled()
      change({ settingsOpen: true })
      page.lead('[data-act^="who:"][aria-pressed="true"]')
      page.scrollTo(0)
    },
    'home-settings-back'() {
      change({ settingsOpen: false })
      page.lead('[data-act="home-settings"]')
      page.scrollTo(scrolledBeforeSettings)
    },
    close() {
      hide()
      if (state.returnCareer) game.data.career.homeApp = state.returnCareer
      state.returnCareer = null
      game.home.render()
    },
    who(who) {
      if (who === family().who) return tell(`已经选了「${who === 'ma' ? '女' : '男'}」`)
      family().who = who as Who
      save()
      render()
      game.cockpit.renderKeeps()
    },
    pick(id) {
      if (id === state.selected) return tell('已经选了这个家庭背景，点下面的按钮开局')
      change({ selected: id as HouseholdId })
      page.reveal('[data-act="born"]')
    },
    famshare: () => game.share?.postFamily(),
    born,
    reborn: () => game.askConfirm(`${REBIRTH}确定重生吗？`, beginAnew),
    wish: id => fulfil(id, false),
  }

  /** Only actions of the snapshot come here, so their arguments are known ones. */
  function act(action: string, payload: unknown, snapshot: HomeSnapshot): unknown {
    game.sound.unlock()
    const [verb, ...argument] = action.split(':')
    const handler = looking[verb!] ?? (game.transactions.open ? undefined : changing[verb!])
    return handler?.(argument.join(':'), payload, snapshot)
  }

  return {
    render,
    hide,
    project,
    act: (action, payload) => act(action, payload, project()),
    isOpen: page.isOpen,

    open() {
      game.preparation.cancel()
      if (game.mode !== 'garage' || game.transactions.open) return
      hide()
      const selected = !family().picked && hasHistory(family()) ? family().hh : null
      state = { ...newHomeState(), space: state.space, selected, returnCareer: homeCareer(game.data.career) }
      game.home.hide()
      render()
      page.scrollTo(0)
    },
  }
}
