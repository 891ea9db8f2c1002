/*
 * Shows the home screen in a gallery, one named entry for each state worth looking at. Most
 * entries go through one helper, which takes a save and some changed facts, has them projected
 * into a snapshot and draws that in a phone-like frame. The entry for an unreadable save hands its
 * snapshot straight to the load page. Presses are only written to the console, so no entry changes
 * after it is drawn.
 */
import type { ComponentChildren } from 'preact'
import type { Career, Save } from '../../career/record'
import { newGame } from '../../shell/save/defaults'
import { Frame, gallery } from '../gallery/gallery.fixture'
import { GarageScreen } from './home-screen'
import { LoadStatus } from './load-status'
import { busHome, homeFacts } from './models/facts.fixture'
import { type HomeFacts, projectGarage } from './models/garage'

const say = (action: string) => console.info(action)

const driver: Partial<Career> = {
  cash: 2846.5,
  score: 4.87,
  days: 12,
  grow: 12,
  land: false,
  daily: { key: 20261226, best: 318, n: 2 },
}
/**
 * Later spreads win: the new game, then driver, then career. more replaces whole top-level keys,
 * so a career given there would drop the merged one.
 */
const saveOf = (career: Partial<Career>, more: Partial<Save> = {}): Save => {
  const save = newGame()
  return { ...save, career: { ...save.career, ...driver, ...career }, ...more }
}

const street = 'linear-gradient(#6f9fd0 0, #e9c6a4 38%, #b98f6d 39%, #6d6a66 60%, #4c4a48 100%)'
const Place = ({ land, children }: { land?: boolean; children: ComponentChildren }) => (
  <Frame land={land}>
    <div style={{ position: 'absolute', inset: 0, background: street }} />
    <div id="garage" style={{ position: 'absolute', inset: 0, overflowY: 'auto', '--veil': '14 12 9' }}>
      {children}
    </div>
  </Frame>
)

/**
 * Writes land into the save it is given, so each call needs a save of its own; saveOf builds a new
 * career object every time.
 */
const home = (more: Partial<HomeFacts> = {}, land = false) => {
  const save = more.save ?? saveOf({})
  save.career.land = land
  return (
    <Place land={land}>
      <GarageScreen snapshot={projectGarage(homeFacts(save, more))} onAction={say} />
    </Place>
  )
}

const cityKing = {
  week: { label: '本周', rank: '第 12 名' },
  other: { label: '今日挑战', rank: '未上榜', dim: true },
  strip: { label: '本周', rank: '第 12 名' },
}
const withBus = { ...homeFacts(saveOf({})).careers, busInstalled: true }
/**
 * The clock stands 195 into a span of 600, about a third. The cast hides that other shift fields
 * are absent and read as undefined.
 */
const shift = { kind: 'day', day: 13, clock: 615, start: 420, end: 1020 } as unknown as Save['shift']
/**
 * kind is left out here and added where the failure is used.
 */
const failure = {
  stage: '读取存档',
  message: 'SyntaxError: Unexpected end of JSON input',
  startup: false,
  newer: false,
}

export default gallery({
  'a driver at home': home(),
  'the same, lying on its side': home({ save: saveOf({}) }, true),
  'rich, with a long name for everything, and a friend to beat': home({
    save: saveOf(
      { cash: 1234567.8, score: 5, days: 1284, grow: 900 },
      { challenge: { n: 1288, t: 31, s: 4.9, d: 60, dd: 20261225 } },
    ),
    cityKing,
  }),
  'half-way through a shift': home({ save: saveOf({}, { shift }) }),
  'the wish for another career': home({ save: saveOf({}, { shift }), wanted: 'bus' }),
  'no place to save': home({ storage: { readWarning: false, found: false, provisional: true, missing: true } }),
  'a bus driver': home(
    { save: saveOf({ homeApp: 'bus', busAppInstalled: true }), careers: withBus, cityKing, bus: busHome },
    true,
  ),
  'a choice that could not be saved': home({
    change: {
      scope: 'navigation',
      kind: 'switch',
      label: '保存职业选择',
      busy: false,
      error: '保存尚未确认，请重试同一笔。确认前不会再次扣款或开启下一班。',
      homeStart: false,
    },
  }),
  'a save that can’t be read': (
    <Place>
      <LoadStatus
        snapshot={{
          waiting: false,
          failure: { ...failure, kind: 'damaged' },
          diagnostics: 'ls: 1 份，解析失败',
          invalidSaves: [{ label: '浏览器本地存储', raw: '{"v":3,"career":{"cash":12' }],
          actions: ['save-retry', 'save-help', 'reset-game'],
        }}
        onAction={say}
      />
    </Place>
  ),
})
