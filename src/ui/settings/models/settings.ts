// The settings that exist now, each a row of a table: where a row's feature is missing, so is the row.

import { normalizeVolumes } from '../../../cabin/volumes'
import { activeCareer, type CareerId, homeCareer } from '../../../career/careers'
import type { Career, Save, ShiftBase } from '../../../career/record'
import { formatClock } from '../../../core/figures'
import { type Control, hasMoved, slotsOf } from '../../cockpit/geometry/slots'
import { UI_SIZES, type UiSize } from '../../cockpit/geometry/ui-scale'
import { tipRecords } from '../../home/help-texts'
import { hic } from '../../icons/draw'
import type { SettingsModel, SettingsRow, TowRow } from './settings-model'

/**
 * All that the rows depend on, gathered by the caller, so that the model follows from this object
 * and few lookups of its own. The energy and blessings rows come ready made and are only put in
 * their place.
 */
export interface SettingsFacts {
  save: Save
  inDrive: boolean
  refresh: boolean
  tablet: boolean
  uiSize: UiSize
  /** the row of the blessings, in a drive */
  blessings: SettingsRow | null
  /** they are shown as the screen stands now */
  sideMirrors: boolean
  /** the screen lies on its side now */
  land: boolean
  /** the row of fuel and charge */
  energy: SettingsRow
  /**
   * Handed on to the model unchanged; the mounted view can replace it later without a new
   * projection.
   */
  saveStatus: string
  soundDiag?: SettingsModel['soundDiag']
  /** what the running drive brings, in its career's words */
  earned: string
  tow: TowRow | null
  follow?: SettingsModel['follow']
  /** what the ways out of a road trip are called */
  trip: PauseLabels | null
}

/**
 * The names match those of SettingsModel, because projectSettings spreads this object straight
 * into it.
 */
export interface PauseLabels {
  exitLabel: string
  endLabel: string
  backCity: string
  summary: string
}

/** The career that the settings are for. */
const careerInUse = (save: Save, inDrive: boolean): CareerId =>
  (inDrive && activeCareer(save)) || homeCareer(save.career)

/** The signal works by itself only in the easy way to drive. */
export const canAutoBlink = (save: Save, inDrive: boolean): boolean =>
  !save.career.steerReal && careerInUse(save, inDrive) !== 'delivery'

/**
 * Careers other than taxi get no such row, and neither of its two actions.
 */
export const hasKingFx = (save: Save, inDrive: boolean): boolean => careerInUse(save, inDrive) === 'taxi'

const onOff = (on: boolean): string => (on ? '开' : '关')
/**
 * Marks a button that flips between two values: either('横屏') gives "横屏 ⇄".
 */
const either = (text: string): string => `${text} ⇄`

/**
 * The action carries the value after a colon: id 'quality' with the key 'smooth' gives
 * 'quality:smooth'. The keys must be the stored values, as a row's value is compared with them to
 * find the chosen option.
 */
const options = (id: string, labels: Record<string, string>) =>
  Object.entries(labels).map(([value, label]) => ({ value, label, action: `${id}:${value}` }))

/**
 * Taken from UI_SIZES, so a size added there gets its option here without a change.
 */
const SIZES = Object.fromEntries(Object.entries(UI_SIZES).map(([size, { label }]) => [size, label]))
/**
 * Also the text below the row; a stored quality without an entry falls back to that of auto.
 */
const QUALITY: Record<Career['quality'], string> = {
  auto: '按手机流畅度自动调整',
  smooth: '画面简化、看得近一些，更省电',
  high: '始终最高画质，手机卡顿时也不降低',
}

/**
 * A row that does not apply returns false or null, which lets the table write its conditions with
 * &&. projectSettings drops these.
 */
type Row = (facts: SettingsFacts, career: Career) => SettingsRow | false | null

/** The player has moved or resized the control in the layout that he sees. */
const moved = ({ save, land }: SettingsFacts, control: Control): boolean =>
  hasMoved(save.career, slotsOf(land, save.career.wheelL !== false, activeCareer(save) === 'bus'), control)

/**
 * The control is what moved looks up in the slots, the action opens its editor and the focus picks
 * the preview. The control is taken out before a card enters the model, and the mirrors' card is
 * there only while the side mirrors are shown.
 */
const ADJUSTED = [
  { control: 'wheel', action: 'wedit', label: '方向盘', focus: 'wheel' },
  { control: 'pedals', action: 'pedit', label: '踏板档位', focus: 'pedal' },
  { control: 'speed', action: 'spedit', label: '仪表盘', note: '时速 限速 红绿灯', focus: 'speed' },
  { control: 'mirrors', action: 'medit', label: '后视镜', focus: 'mirror' },
] as const

/** A rider's screen has controls of its own. */
const inCockpit = ({ save, inDrive }: SettingsFacts): boolean => inDrive && activeCareer(save) !== 'delivery'

/**
 * The order here is the order of the rows. Switches read with !== false count as on when an old
 * save lacks the field, while autoBlink needs a true and so starts off. The row 'wheel' has
 * nothing but its id: its actions wheelL and wheelR stand in the fixed list of actionsOf, and the
 * chosen side is the model's left.
 */
const ROWS: readonly Row[] = [
  (_, { steerReal }) => ({
    id: 'steer',
    label: '驾驶模式',
    sub: `${
      steerReal
        ? '方向盘一圈多、随车速回正，转弯和转向灯自己操作，会车别开远光'
        : '方向盘 3/4 圈、松手就回正，路口辅助转向，开不上人行道'
    }。有 4 个称号只有真实模式能拿`,
    action: 'steer',
    value: either(steerReal ? '真实' : '娱乐'),
  }),
  (_, { sound }) => ({ id: 'sound', label: '音效', action: 'sound', value: onOff(sound) }),
  (_, { music }) => ({ id: 'music', label: '音乐', action: 'music', value: onOff(music !== false) }),
  (_, { vibration }) => ({ id: 'vibration', label: '震动', action: 'vibration', value: onOff(vibration !== false) }),
  (_, { land }) => ({ id: 'orient', label: '屏幕', action: 'orient', value: either(land ? '横屏' : '竖屏') }),
  (_, { theme }) => ({
    id: 'theme',
    label: '配色',
    sub: theme === 'color' ? '深蓝底、橙色主调，一块一个颜色' : '黑底香槟金，沉稳',
    action: 'theme',
    value: either(theme === 'color' ? '多彩' : '暗金'),
  }),
  () => ({ id: 'wheel' }),
  ({ inDrive, blessings }) => inDrive && blessings,
  ({ sideMirrors }) => ({
    id: 'side-mirror',
    label: '车内左右后视镜',
    sub: '横竖屏分别记住，默认关闭',
    action: 'side-mirror',
    value: onOff(sideMirrors),
  }),
  facts =>
    inCockpit(facts) && {
      id: 'adjust',
      label: '调整布局',
      cards: ADJUSTED.filter(({ control }) => control !== 'mirrors' || facts.sideMirrors).map(
        ({ control, ...card }) => ({ ...card, moved: moved(facts, control) }),
      ),
    },
  facts => inCockpit(facts) && { id: 'layout-reset', label: '重置当前 UI 布局', action: 'layout-reset', value: '重置' },
  ({ save, inDrive }, { autoBlink }) =>
    canAutoBlink(save, inDrive) && {
      id: 'auto-blink',
      label: '娱乐模式自动打转向灯',
      sub: '变道、接近导航转弯时自动打灯，手动拨杆仍可用',
      action: 'auto-blink',
      value: onOff(autoBlink === true),
    },
  ({ energy }) => energy,
  (_, { rainFx }) => ({
    id: 'rainfx',
    label: '天气效果',
    sub:
      rainFx === false
        ? '不画窗外雨丝和雪花、不闪电，减少玻璃附着；天气、加价和湿滑照常'
        : '显示雨丝、雪花和闪电，手机卡或者怕闪可以关掉',
    action: 'rainfx',
    value: onOff(rainFx !== false),
  }),
  ({ save, inDrive }, { kingFx, kingSfx }) =>
    hasKingFx(save, inDrive) && {
      id: 'kingfx',
      label: '王者模式特效',
      sub: '「画面」开关金光喷钱，「音效」开关红包和撒钱声；奖励和提速照常',
      options: [
        { value: 'fx', label: '画面', on: kingFx !== false, action: 'kingfx' },
        { value: 'sfx', label: kingSfx === 'mute' ? '静音' : '音效', on: kingSfx !== 'mute', action: 'kingsfx' },
      ],
    },
  facts =>
    inCockpit(facts) &&
    moved(facts, 'phone') && {
      id: 'phreset',
      label: '接单手机',
      sub: '挪过位置 / 改过大小',
      action: 'phreset',
      value: '复位',
    },
  (_, { quality }) => ({
    id: 'quality',
    label: '画质',
    sub: QUALITY[quality] ?? QUALITY.auto,
    value: quality,
    options: options('quality', { auto: '自动', smooth: '流畅', high: '高清' }),
  }),
  ({ tablet, uiSize }) =>
    tablet && {
      id: 'ui-size',
      label: '界面大小',
      sub: '平板上整体放大的程度，方向盘和踏板大小不变',
      value: uiSize,
      options: options('ui-size', SIZES),
    },
  (_, { chatFrequency }) => ({
    id: 'chat-frequency',
    label: '谈话频率',
    value: chatFrequency,
    options: options('chat-frequency', { normal: '正常', less: '更少' }),
  }),
  (_, { chatBubbleSize }) => ({
    id: 'chat-bubble-size',
    label: '谈话气泡大小',
    value: chatBubbleSize,
    options: options('chat-bubble-size', { normal: '正常', small: '更小' }),
  }),
]

/**
 * Lists the actions that this state of the settings offers, so an action added outside the table
 * of rows has to be added here too.
 */
function actionsOf(rows: readonly SettingsRow[], { inDrive, follow, soundDiag, tow, trip }: SettingsFacts): string[] {
  return [
    ...rows.flatMap(({ action, disabled }) => (action && !disabled ? [action] : [])),
    ...rows.flatMap(({ options: choices = [], cards = [] }) => [...choices, ...cards].map(({ action }) => action)),
    ...['wheelL', 'wheelR', 'save-help', 'sound-reset'],
    ...(inDrive ? ['resume', 'garage', 'end'] : ['app-close', 'reset-game']),
    ...(follow ? ['follow'] : []),
    ...(soundDiag ? ['sound-diag'] : []),
    ...(tow?.ok ? ['tow'] : []),
    ...(trip ? ['trip-back'] : []),
  ]
}

/**
 * Empty without a shift and for a delivery shift. A day of 0 is shown as 1, so a first shift reads
 * "第 1 天".
 */
function pauseSummary({ save: { shift }, earned }: SettingsFacts): string {
  if (!shift || shift.kind === 'delivery') return ''
  const { day, clock } = shift as ShiftBase
  // Only taxi shifts count the days: who began with another career is still at 0.
  return `已暂停 · 第 ${day || 1} 天 · ${formatClock(clock)} · ${earned}`
}

/**
 * Turns the facts into the whole model in one pass: first the rows, then the actions found in
 * them, then what only a drive or only the home screen shows. It writes nothing back to the save.
 */
export function projectSettings(facts: SettingsFacts): SettingsModel {
  const { save, inDrive, land, refresh, saveStatus, soundDiag, tow, trip } = facts
  const { career } = save
  // The filter has to run before actionsOf, which takes each row apart and would fail on a null.
  const rows = ROWS.map(row => row(facts, career)).filter(row => !!row)
  return {
    inDrive,
    refresh,
    rows,
    actions: actionsOf(rows, facts),
    land,
    left: career.wheelL !== false,
    saveStatus,
    soundOn: career.sound,
    musicOn: career.music !== false,
    soundVolumes: normalizeVolumes(career.soundVolumes),
    soundVolumeDefaults: normalizeVolumes(),
    soundDiag,
    ...(inDrive
      ? { tow, summary: trip ? trip.summary : pauseSummary(facts), ...trip }
      : { icon: hic('settings'), tips: tipRecords(), follow: facts.follow }),
  }
}
