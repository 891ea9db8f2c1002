// The rider's pause.
import { normalizeVolumes } from '../../cabin/volumes'
import type { SettingsModel, SettingsRow } from '../../ui/settings/models/settings-model'
import type { Preferences } from '../drive/shift/preferences'
import type { RiderShift } from '../drive/shift/shift'

const DISTANCES = { near: '近', mid: '中', far: '远' }

/**
 * A row that doesn't apply is false here, and settingsModel filters it out. The wording about
 * steering follows the control preference, so it changes with the choice made in these very rows.
 */
function rowsOf({ data, land, prefs, stage }: RiderShift): (SettingsRow | false)[] {
  const simple = prefs.control === 'simple'
  const steering = simple ? '摇杆' : '车把'
  // The sub line belongs to the value in force, and each option brings its own action: with view
  // at chase, the value is chase and the actions are view:first and view:chase. The options need
  // an entry for every value the preference can hold, or reading the sub line throws.
  const choice = (id: keyof Preferences, label: string, options: Record<string, [label: string, sub: string]>) => ({
    id,
    label,
    value: prefs[id],
    sub: options[prefs[id]][1],
    options: Object.entries(options).map(([value, [label]]) => ({ value, label, action: `${id}:${value}` })),
  })
  return [
    choice('view', '视角', {
      first: ['第一人称', '骑在车上看路，车把和手机在眼前'],
      chase: ['追尾', '跟在车后看骑手和车'],
    }),
    prefs.view === 'chase' && { id: 'camera', label: '镜头距离', value: DISTANCES[prefs.camera], action: 'camera' },
    choice('control', '操作方式', {
      standard: ['标准', '车把转向，按住油门走，停稳后下拉倒车'],
      simple: ['简易', '一个摇杆：推多远多快，往下拉刹车，停稳后拉住倒车'],
    }),
    choice('steer', '转向灵敏度', {
      low: ['低', simple ? '摇杆要偏得更多才打满方向' : '车把要拖得更远才打满方向'],
      mid: ['中', ''],
      high: ['高', simple ? '摇杆偏一点就打满方向' : '车把拖一点就打满方向'],
    }),
    choice('hand', simple ? '摇杆位置' : '车把位置', {
      left: ['左手', '在左下，按钮在右下'],
      right: ['右手', '在右下，按钮在左下'],
    }),
    {
      id: 'adjust-controls',
      label: '调整按键',
      value: '调整',
      sub: `${steering}和${prefs.hand === 'left' ? '右' : '左'}边的按钮各自挪位置、改大小`,
      action: 'adjust',
    },
    {
      id: 'phone-layout',
      label: '手机布局',
      value: '恢复默认',
      sub: '恢复当前横竖屏和左右手的默认布局',
      action: 'phone-reset',
    },
    !stage.portraitOnly && { id: 'orientation', label: '屏幕方向', value: land ? '横屏' : '竖屏', action: 'rotate' },
    { id: 'sound', label: '声音', value: data.career.sound ? '开' : '关', action: 'sound' },
  ]
}

export function settingsModel(shift: RiderShift, saveStatus: string, blessings: SettingsRow | null): SettingsModel {
  const { data, run } = shift
  // Music missing from the career counts as on; only an explicit false turns it off.
  const { music, sound, soundVolumes } = data.career
  // While a write is open, the action to end the shift is left out and its button disabled. The
  // write's label and error go into the model for display.
  const write = shift.stage.transaction()
  const rows = [...rowsOf(shift), blessings].filter(row => !!row)
  // The actions that the rows offer: a row's own if it has one, else those of its options, else
  // none. The orientation row gives rotate, the hand row hand:left and hand:right.
  const ofRows = rows.flatMap(({ action, options = [] }) => action ?? options.map(option => option.action))
  return {
    inDrive: true,
    land: shift.land,
    left: shift.prefs.hand === 'left',
    rows,
    actions: ['resume', 'garage', 'sound-reset', 'save-help', 'retry', ...(run && !write ? ['end'] : []), ...ofRows],
    soundOn: sound,
    musicOn: music !== false,
    soundVolumes: normalizeVolumes(soundVolumes),
    soundVolumeDefaults: normalizeVolumes(),
    summary: run ? `本班已送 ${run.delivered} 单` : '',
    resumeLabel: '继续配送',
    exitLabel: '返回首页（保存进度，下次继续）',
    endLabel: !!run && '收工结算',
    endDisabled: !!write,
    saveStatus,
    transaction: write && { label: write.label, busy: write.busy, error: write.error },
  }
}
