// What the family's home shows, and what may be done there now. It reads the save and changes nothing.
import { type CareerId, definitions, homeCareer } from '../../career/careers'
import type { Save } from '../../career/record'
import { money, yuan } from '../../core/money'
import type { SaveTransaction } from '../../shell/saving/transactions'
import { chatFeed } from '../chat/chat'
import type { Space } from '../home/catalogue'
import { view } from '../home/commands'
import { HH, HH_ORDER, type HouseholdId, hh } from '../households'
import type { FamilyRecord } from '../record'
import { GOAL } from '../settle'
import { dadView, dogView, storyView } from '../stories/stories'
import { format, spoken } from '../text'
import { album } from '../wishes/album'
import { bigUnread } from '../wishes/big-wishes'
import { dogPhotoKey, keepArt, keepName } from '../wishes/keepsakes'
import { sharePrompt } from '../wishes/milestones'
import { DOG } from '../wishes/wish-table'
import { type JustBought, projectHomeGrowth, type RoomsModel } from './rooms/rooms'
import { type Holdups, projectWishes } from './wishes/wish-groups'

/**
 * The order of the keys is the order of the tabs, because projectLivedIn maps over them.
 */
const HOME_TABS = { home: '家', family: '家人', wish: '心愿' }
export type HomeTab = keyof typeof HOME_TABS

/** What can be unfolded; `home-…-toggle` does it. */
export type Fold = 'story' | 'dog' | 'dad' | 'wish-done'

/** Messages shown until the player asks for more. */
export const FIRST_MESSAGES = 5

/** Where the player is in the home; gone with the page. */
export interface HomeState {
  tab: HomeTab
  space: Space
  /** the household that he has marked, before he begins with it */
  selected: HouseholdId | null
  settingsOpen: boolean
  chatLimit: number
  unfolded: Partial<Record<Fold, boolean>>
  /** the career from whose home screen he came */
  returnCareer: CareerId | null
  bought: JustBought | null
}

/**
 * A function, so that each opening gets its own object and its own unfolded record; a shared
 * constant would carry changes from one visit into the next.
 */
export const newHomeState = (): HomeState => ({
  tab: 'home',
  space: 'living',
  selected: null,
  settingsOpen: false,
  chatLimit: FIRST_MESSAGES,
  unfolded: {},
  returnCareer: null,
  bought: null,
})

/**
 * Gathers what projectHome needs, so the same facts can be projected again at any time. The change
 * is the open transaction, and null means that nothing waits to be confirmed.
 */
export interface HomeFacts {
  save: Save
  state: HomeState
  driving: boolean
  change: Pick<SaveTransaction, 'scope' | 'candidate' | 'busy' | 'error'> | null
  /** the channel posts notes, and one is on its way */
  canShare: boolean
  sharing: boolean
  /** what a rider's running shift will bring home; null without one */
  riderNetMinor: number | null
}

const CHAT_EMPTY: Readonly<Record<CareerId, string>> = {
  taxi: '开车的时候家里偶尔会发消息来，回个语音王者值 +1。',
  bus: '跑完公交班次，家里会聊起沿途的乘客和你今天的收获。',
  freight: '完成货运交付，家里会聊起今天送到的城市和收获。',
  delivery: '送完餐收工，家里会聊起今天的订单和收获。',
}

/**
 * The stored d is carried on as week, which the chat prints beside legacy lines. The wording is
 * made here for the family as it is now, so a line follows the present household.
 */
const projectHomeChat = (family: FamilyRecord) =>
  chatFeed(family).map(({ key, legacy, source, d: week, w, t }) => ({
    key,
    legacy,
    source: definitions[source].short,
    week,
    ...spoken(w, t, family),
  }))

/**
 * The marked household comes from the page's state and not from the save: marking alone decides
 * nothing, and the label and the naming of the pet follow the mark until he begins.
 */
function projectSetup(family: FamilyRecord, selected: HouseholdId | null) {
  const worded = (text: string) => format(text, family)
  return {
    who: family.who,
    selected: selected !== null,
    petNaming: selected === 'pup',
    startLabel: selected ? `就这么开局：${worded(HH[selected].name)}` : '先选一个家庭背景',
    choices: HH_ORDER.map(id => ({
      id,
      selected: id === selected,
      name: worded(HH[id].name),
      born: worded(HH[id].born),
    })),
  }
}

/**
 * The bar stops at 100 while the value beside it keeps the true sum: half of GOAL gives 50, and
 * twice GOAL still gives 100.
 */
function projectGoal(family: FamilyRecord, { save, riderNetMinor }: HomeFacts) {
  const { full, week, day, got, streak, keeps } = family
  // The extra keepsake is promised only while the week's goal is open and draw is not yet owned.
  // The text hangs on the taxi sentence below, so the other careers do not see it.
  const keepsake = full || keeps.draw ? '' : '，车里还会多一样纪念'
  const inTheTaxi = homeCareer(save.career) === 'taxi' ? `，这周剩下几班王者值从 2 起步${keepsake}` : ''
  return {
    full,
    heading: `第 ${week} 周 · 已出车 ${day}/7 天`,
    progress: Math.round(Math.min(100, (got / GOAL) * 100)),
    value: `${yuan(got)} / ${yuan(GOAL)}`,
    note: `${full ? '✓ 达成了！' : `攒够 ${yuan(GOAL)}：`}${format(hh(family).goal, family)}${inTheTaxi}`,
    streak: streak > 0 ? `连着达成 ${streak} 周` : '',
    pending: riderNetMinor === null ? '' : `外卖本班待计入 ${money(riderNetMinor / 10)}（收工确认）`,
  }
}

function projectStories(family: FamilyRecord, cash: number, { unfolded }: HomeState, { pending, driving }: Holdups) {
  // An empty reason means that reading is allowed. Saving is named before driving, since it blocks
  // in either place.
  const why = pending ? '正在保存，确认后再看故事' : driving ? '返回首页后再看故事' : ''
  // One object is spread into the story, the dad, the dog and the big cards, so all of them are
  // locked and released together.
  const reading = { disabled: !!why, why }
  // Cash equal to the price is enough: the shortage is worded only when cash is strictly lower.
  const short = cash < DOG.price ? `存款还差 ${money(DOG.price - cash)}` : ''
  // One reason is shown at a time, in the order saving, driving, money. canAdopt is derived from
  // its absence, so the button and its explanation cannot disagree.
  const adoptWhy = pending ? '正在保存，确认后再领养' : driving ? '返回首页后再领养年糕' : short
  const story = storyView(family)
  return {
    story: story && { ...story, ...reading, open: !!unfolded.story },
    dad: { ...dadView(family), ...reading, open: !!unfolded.dad },
    dog: {
      ...dogView(family),
      ...reading,
      open: !!unfolded.dog,
      photoKey: dogPhotoKey(family),
      price: DOG.price,
      canAdopt: !adoptWhy,
      adoptWhy,
    },
    big: bigUnread(family).map(card => ({ ...card, ...reading })),
  }
}

/**
 * The first three keepsakes are listed even before he owns them, with empty art for the missing
 * ones. The dog joins the list only when its view has a photo, and so needs no check in keeps.
 */
const projectKeeps = (family: FamilyRecord) =>
  (['draw', 'photo', 'shell', ...(dogView(family).photo ? (['dog'] as const) : [])] as const).map(id => ({
    id,
    art: id === 'dog' || family.keeps[id] ? keepArt(family, id) : '',
    name: keepName(family, id),
  }))

/** While a change of the home is open the rooms show it already; all else waits until it is confirmed. */
function projectRooms({ save, state, driving, change }: HomeFacts, family: FamilyRecord): RoomsModel {
  // Only a change of scope home lends its candidate to the rooms. With any other open transaction
  // they are drawn from the save, though still marked as pending.
  const { career } = change?.scope === 'home' ? change.candidate : save
  // Pending covers the whole time a change is open, also after a failed write; busy is passed
  // separately, and the page refuses a retry while it is set.
  const rooms = projectHomeGrowth(view(career, family), {
    space: state.space,
    driving,
    pending: !!change,
    busy: change?.busy ?? false,
    error: change?.error ?? '',
    dog: dogView(family),
  })
  // The note about a purchase is held back while a change is open, so it does not appear before
  // the write is confirmed.
  return { ...rooms, justBought: change ? null : state.bought }
}

/**
 * Works on the live save throughout, apart from the rooms. During an unconfirmed purchase the
 * subtitle therefore still shows the old savings: with 3000 in the save it reads 3000.0 even if
 * the candidate holds less.
 */
function projectLivedIn(facts: HomeFacts, family: FamilyRecord) {
  const { save, state, driving, change, canShare, sharing } = facts
  const { career } = save
  const holdups = { pending: !!change, driving }
  const stories = projectStories(family, career.cash, state, holdups)
  const { story, dad, dog, big } = stories
  // What waits to be read behind each tab. The dot is left out for the tab he is on, and the home
  // tab has no news of its own.
  const news = { home: false, family: !!story?.ready || dad.ready || dog.ready, wish: big.length > 0 }
  const { moment, label, prominent } = sharePrompt(career)
  return {
    picked: true as const,
    who: family.who,
    subtitle: `${format(hh(family).name, family)} · 存款 ${money(career.cash)}`,
    settingsOpen: state.settingsOpen,
    returnLabel: `返回${definitions[state.returnCareer ?? homeCareer(career)].short}首页`,
    share: canShare ? { title: moment?.title ?? '晒晒我的司机生活', label, prominent, busy: sharing } : null,
    tab: state.tab,
    tabs: (Object.keys(HOME_TABS) as HomeTab[]).map(id => ({
      id,
      label: HOME_TABS[id],
      dot: news[id] && id !== state.tab,
    })),
    growth: projectRooms(facts, family),
    ...stories,
    chat: {
      messages: projectHomeChat(family),
      limit: state.chatLimit,
      emptyFrom: spoken(hh(family).main, '出车回来，跟我们说说今天的事。', family),
      emptyText: CHAT_EMPTY[homeCareer(career)],
    },
    goal: projectGoal(family, facts),
    ...projectWishes(career, family, holdups, !!state.unfolded['wish-done']),
    keeps: projectKeeps(family),
    album: album(career),
  }
}

/**
 * The views take their types from what the projections return, so a field added there reaches them
 * without a second declaration. The literal picked tells the two halves of HomeSnapshot apart.
 */
export type LivedIn = ReturnType<typeof projectLivedIn>
export type Setup = ReturnType<typeof projectSetup>
export type HomeSnapshot = { actions: string[] } & (LivedIn | { picked: false; subtitle: string; setup: Setup })

/**
 * Offered before a household is picked as well as after. Once one is picked they go with the
 * changing actions and disappear while a change is open.
 */
const ALWAYS = ['close', 'who:ba', 'who:ma', 'home-settings', 'home-settings-back']
const PAGING = ['home-chat-more', 'home-chat-collapse']

/**
 * Lets a list be written as conditions: whatever is false, null or undefined falls out and strings
 * stay in their order.
 */
const offered = (actions: (string | false | null | undefined)[]): string[] =>
  actions.filter(id => typeof id === 'string')

/** They change nothing in the save, so they go on while it is being written. */
const lookingActions = ({ tabs, growth, story, dog, dad, wishGroups }: LivedIn): string[] =>
  offered([
    ...PAGING,
    ...tabs.map(({ id }) => `home-tab:${id}`),
    ...growth.actions,
    dog.owned && 'home-dog-toggle',
    dad.chapter > 0 && 'home-dad-toggle',
    story && story.chapter > 0 && 'home-story-toggle',
    wishGroups.some(({ collapsible }) => collapsible) && 'home-wish-done-toggle',
  ])

/**
 * What is offered here must match the verbs handled in part.ts. The text after the first colon is
 * the argument, so a story sends its id and chapter together and storyActs splits them again. Wish
 * rows that are links are left out, as they have no action to send.
 */
function changingActions({ share, wishGroups, story, dog, dad, big }: LivedIn): string[] {
  const readable = ({ ready, disabled }: { ready: boolean; disabled: boolean }) => ready && !disabled
  return offered([
    ...ALWAYS,
    'reborn',
    share && !share.busy && 'famshare',
    ...wishGroups.flatMap(({ rows }) => rows.map(({ disabled, link, action }) => !disabled && !link && action)),
    !dog.owned && dog.canAdopt && `wish:${DOG.id}`,
    readable(dog) && `home-dog-read:${dog.chapter}`,
    readable(dad) && `home-dad-read:${dad.chapter}`,
    story && readable(story) && `home-story-read:${story.id}:${story.chapter}`,
    ...big.map(({ id, disabled }) => !disabled && `home-big-read:${id}`),
  ])
}

/**
 * Besides what to draw, the result lists the actions that may be sent. The handlers rely on that
 * list for valid arguments, so a new button needs its action added here too.
 */
export function projectHome(facts: HomeFacts): HomeSnapshot {
  const { save, state, change } = facts
  const family = save.career.fam
  if (!family.picked) {
    // Beginning is offered only once a household is marked, which keeps born from running without
    // a choice.
    const actions = offered([...ALWAYS, ...HH_ORDER.map(id => `pick:${id}`), state.selected && 'born'])
    return { picked: false, subtitle: '第一次打开', setup: projectSetup(family, state.selected), actions }
  }
  const home = projectLivedIn(facts, family)
  // An open change withdraws the changing actions but leaves growth.actions, which are among the
  // looking ones. The rooms' own projection must therefore leave purchases out while pending.
  return { ...home, actions: [...lookingActions(home), ...(change ? [] : changingActions(home))] }
}
