/*
 * Draws the save help dialog in the situations a player can meet, as entries of a gallery. Each
 * entry lays a partial state over one calm default and renders the dialog in a frame, so it names
 * only what differs. The cloud views are registered before the entries are built, and actions are
 * merely logged, so a press never moves an entry to another state.
 */
import type { SummaryRow } from '../../../shell/save/summary'
import { Frame, gallery } from '../../gallery/gallery.fixture'
import { cloudViews } from './cloud/views'
import { addCloudViews, SaveHelp, type SaveHelpState } from './save-help'

/**
 * Without `at` there is no time row: the current progress gets two rows, an older copy three.
 */
const rows = (cash: string, taxi: string, at?: string): SummaryRow[] => [
  ['存款', cash],
  ['网约车', taxi],
  ...(at ? [['保存时间', at] as const] : []),
]
const calm: SaveHelpState = {
  loaded: true,
  status: '浏览器本地存储',
  unsaved: false,
  cloud: null,
  cloudAllowed: true,
  recoveryAllowed: true,
  current: [],
  recoveries: [],
  earlier: [],
  saving: false,
  restorePending: false,
  confirmId: null,
  error: '',
}
const current = rows('¥38.0', '1 辆 · 出车 1 天 · 完单 2 单')
const old = { id: 'legacy-idb', rows: rows('¥4210.5', '3 辆 · 出车 41 天 · 完单 260 单', '2026/12/20 21:04:11') }
const pending = { status: '浏览器本地存储（保存未确认）', unsaved: true }

const say = (action: string) => console.info(action)
const help = (state: Partial<SaveHelpState>, land = false) => (
  <Frame land={land}>
    <SaveHelp snapshot={{ ...calm, ...state }} onAction={say} />
  </Frame>
)

// Must run before a state with a `cloud` is rendered, as the dialog calls these views through a
// module variable that is unset until then.
addCloudViews(cloudViews)

const cloud: NonNullable<SaveHelpState['cloud']> = {
  kind: 'synced',
  message: '云端已同步',
  busy: false,
  title: '云存档',
  account: '当前小店账号',
  unreadable: null,
  diag: null,
  waitLocal: false,
  choices: [
    { id: 'local', write: '', label: '本机进度', rows: current },
    { id: 'a', write: '1', label: '云端进度', rows: old.rows },
  ],
}
/**
 * With this kind and `waitLocal` false, the close button reads 稍后再选.
 */
const conflict = { ...cloud, kind: 'conflict', unreadable: { count: 3, newer: 1, failed: 0 } }

export default gallery({
  'all is well': help({}),
  'an unconfirmed save, and an earlier one': help({ ...pending, current, earlier: [old] }),
  'the earlier one was chosen': help({ current, earlier: [old], confirmId: old.id }),
  'another progress was found': help({ current, recoveries: [old] }),
  'a cloud that holds the same': help({ cloud }),
  'a cloud that holds another progress': help({ cloud: conflict }),
  'the same, on its side': help({ cloud: { ...conflict, unreadable: null } }, true),
  'the one in the cloud was chosen': help({ cloud: conflict, confirmId: 'cloud:a' }),
  'it was chosen, but could not be confirmed': help({
    current,
    recoveries: [old],
    confirmId: old.id,
    restorePending: true,
    error: '恢复尚未确认。两份进度会保留，请重试确认后再继续游戏。',
  }),
})
