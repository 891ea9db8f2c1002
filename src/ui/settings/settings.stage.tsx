/*
 * Shows the settings at home, in a pause and with the volumes open, from models written by hand
 * instead of a running game. The home model is the base: the pause and the volumes spread it and
 * replace only what differs, so a row edited there changes in all of them. The callbacks log or do
 * nothing, so nothing is written back to a model.
 */
import { normalizeVolumes } from '../../cabin/volumes'
import { Frame, gallery } from '../gallery/gallery.fixture'
import { hic } from '../icons/draw'
import { GarageSettings } from './garage-settings'
import type { SettingsModel } from './models/settings-model'
import { PauseSettings } from './pause-settings'
import { SoundSettings } from './sound/sound-settings'

const say = (action: unknown) => console.info(action)
const silent = () => {}

/**
 * The rows cover the different controls of the card: switches, one of them disabled, the sound
 * row, the wheel, cards, options and plain text. 娱乐 ⇄ is neither 开 nor 关, so its button is not
 * drawn as a switch.
 */
const model: SettingsModel = {
  inDrive: false,
  actions: [],
  land: false,
  left: true,
  icon: hic('settings'),
  saveStatus: '浏览器本地存储',
  soundOn: true,
  musicOn: false,
  soundVolumes: { ...normalizeVolumes(), horn: 0, road: 60 },
  soundVolumeDefaults: normalizeVolumes(),
  tips: [{ label: '家里', text: '：一周攒够小目标，这周王者值从 2 起步' }],
  follow: { status: 0 },
  rows: [
    {
      id: 'steer',
      label: '驾驶模式',
      sub: '方向盘 3/4 圈、松手就回正，路口辅助转向，开不上人行道。有 4 个称号只有真实模式能拿',
      action: 'steer',
      value: '娱乐 ⇄',
    },
    { id: 'sound', label: '音效', action: 'sound', value: '开' },
    { id: 'music', label: '音乐', action: 'music', value: '关' },
    { id: 'wheel' },
    {
      id: 'adjust',
      label: '调整布局',
      cards: [
        { action: 'wedit', label: '方向盘', focus: 'wheel', moved: true },
        { action: 'pedit', label: '踏板档位', focus: 'pedal', moved: false },
        { action: 'spedit', label: '仪表盘', note: '时速 限速 红绿灯', focus: 'speed', moved: false },
        { action: 'medit', label: '后视镜', focus: 'mirror', moved: false },
      ],
    },
    {
      id: 'energy',
      label: '油耗与电量',
      sub: '先完成或停止补能',
      action: 'energy-toggle',
      value: '开',
      disabled: true,
    },
    {
      id: 'quality',
      label: '画质',
      sub: '按手机流畅度自动调整',
      value: 'auto',
      options: [
        { value: 'auto', label: '自动', action: 'quality:auto' },
        { value: 'smooth', label: '流畅', action: 'quality:smooth' },
        { value: 'high', label: '高清', action: 'quality:high' },
      ],
    },
    { id: 'note', label: '版本说明', value: '只看不改' },
  ],
}
/**
 * Keeps the rows of the home model and adds what belongs to a drive. The tow is refused here, so
 * its `sub` carries the reason.
 */
const pause: SettingsModel = {
  ...model,
  inDrive: true,
  land: true,
  summary: '已暂停 · 第 3 天 · 10:15 · 今日净 ¥128.5',
  tow: { price: '¥22', ok: false, warn: true, sub: '先停稳再叫' },
}
/**
 * Each line has a different tone, the empty one included.
 */
const soundDiag: SettingsModel['soundDiag'] = {
  at: '10:15:02',
  lines: [
    { label: '音频', tone: 'ok', value: '运行中 · 48 kHz · 时钟正常 · 12.5 秒' },
    { label: '输出', tone: 'warn', value: '声道 2 · 页面可见 · 广告静音中' },
    { label: '录音', tone: 'bad', value: '下载失败 · 发动机合成' },
    { label: '环境', tone: '', value: 'Android 14 · Chrome 126' },
  ],
}

/**
 * Fills the frame and scrolls inside it, so content taller than the frame can still be reached.
 */
const scroll = { position: 'absolute', inset: 0, overflowY: 'auto' } as const
/**
 * `land` goes to the frame and to the snapshot separately, and the two have to agree.
 */
const sound = (land: boolean) => (
  <Frame land={land}>
    <SoundSettings snapshot={{ ...model, land, soundDiag }} onBack={silent} onAction={say} onVolume={say} />
  </Frame>
)

/**
 * The entry that waits for a save sets `land` back to false, because the pause model it spreads
 * lies on its side while its frame stands upright.
 */
export default gallery({
  'at home': (
    <Frame>
      <GarageSettings snapshot={model} onAction={say} onVolume={say} />
    </Frame>
  ),
  'in the pause of a drive': (
    <Frame land>
      <div id="pause" style={scroll}>
        <PauseSettings snapshot={pause} onAction={say} onVolume={say} />
      </div>
    </Frame>
  ),
  'waiting for a save': (
    <Frame>
      <div style={scroll}>
        <PauseSettings
          snapshot={{ ...pause, land: false, transaction: { error: '保存尚未确认，请重试同一笔。' } }}
          onAction={say}
          onVolume={say}
        />
      </div>
    </Frame>
  ),
  'the volumes': sound(false),
  'the volumes on a phone on its side': sound(true),
})
