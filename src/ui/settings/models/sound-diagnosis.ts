// Why a player hears nothing, in lines that he can send as a picture.
import type { SoundDiagnostics } from '../../../cabin/sound'
import { environment } from './environment'
import type { DiagLine, SettingsModel } from './settings-model'

/**
 * Wide keys on purpose: a state without an entry gives undefined, and some readers fall back to
 * the raw word.
 */
type Texts = Readonly<Record<string, string>>

const CONTEXT: Texts = {
  running: '运行中',
  suspended: '已暂停',
  interrupted: '被打断',
  closed: '已关闭',
  none: '未启动',
}
const CLOCK: Texts = { moving: '正常', stalled: '停滞', unknown: '待确认' }
const REBUILT: Texts = {
  closed: '已关闭',
  toggle: '开关音效',
  stalled: '时钟停滞',
  suspended: '恢复无效',
  interrupted: '被打断',
}
const RECORDINGS: Texts = {
  idle: '未加载',
  loading: '下载中',
  late: '超时，仍在下载',
  waiting: '已下载，打开音效后解码',
  failed: '下载失败',
  decoding: '解码中',
  done: '已就绪',
}
const MUSIC: Texts = {
  playing: '播放中',
  decoding: '解码中',
  loading: '下载中',
  late: '超时，仍在下载',
  failed: '加载失败',
  ready: '已就绪',
  idle: '未播放',
}
const ENGINE: Texts = { recording: '录音', synth: '合成', none: '无' }

const onOff = (on: boolean): string => (on ? '开' : '关')
/**
 * Leaves out false and empty parts. The separator must stay " · ", because DiagPanel cuts the
 * value there.
 */
const join = (...parts: (string | false)[]): string => parts.filter(Boolean).join(' · ')

/**
 * A rate of 0, a clock of 'n/a' and a count of no rebuilds are left out. The rate is rounded to a
 * tenth of a kHz: 44100 / 100 is 441, and 441 / 10 gives 44.1.
 */
function audio({ context, clock, rate, time, rebuilds, rebuildReason }: SoundDiagnostics): DiagLine {
  // Looked at before the context, so a context that is 'running' with a stalled clock is still
  // bad.
  const isBroken = clock === 'stalled' || context === 'closed' || context === 'interrupted'
  return {
    label: '音频',
    tone: isBroken ? 'bad' : context === 'running' ? 'ok' : 'warn',
    value: join(
      CONTEXT[context] ?? context,
      rate > 0 && `${Math.round(rate / 100) / 10} kHz`,
      clock !== 'n/a' && `时钟${CLOCK[clock]}`,
      `${time.toFixed(1)} 秒`,
      rebuilds > 0 && `重建 ${rebuilds} 次（${REBUILT[rebuildReason] ?? rebuildReason}）`,
    ),
  }
}

function output({ outputs, page, suspended, held, session }: SoundDiagnostics): DiagLine {
  // A suspended sound is as bad as a hidden page, but the text mentions it only when the page is
  // visible.
  const isAway = page === 'hidden' || suspended
  const visible = suspended ? '页面可见，音频仍挂起' : '页面可见'
  // The order of the tones matters: no outputs or being away outranks held, and held outranks an
  // unknown number of outputs. Two outputs on a visible page with held true give warn.
  return {
    label: '输出',
    tone: outputs === 0 || isAway ? 'bad' : held ? 'warn' : outputs === null ? '' : 'ok',
    value: join(
      outputs === null ? '声道未知' : `声道 ${outputs}`,
      page === 'hidden' ? '页面隐藏' : page === 'visible' ? visible : '页面状态未知',
      held && '广告静音中',
      session !== '' && `会话 ${session}`,
    ),
  }
}

function recordings({ recordings: { status, total, ok, bad }, engine }: SoundDiagnostics): DiagLine {
  // The count is shown only once decoding has begun: 57 of 58 gives " 57/58". One damaged
  // recording makes the line bad even when the status is 'done'.
  const count = status === 'decoding' || status === 'done' ? ` ${ok}/${total}` : ''
  const damaged = bad > 0 ? `，${bad} 段解不了` : ''
  return {
    label: '录音',
    tone: status === 'failed' || bad > 0 ? 'bad' : status === 'late' ? 'warn' : status === 'done' ? 'ok' : '',
    value: join(`${RECORDINGS[status]}${count}${damaged}`, `发动机${ENGINE[engine]}`),
  }
}

/**
 * With the sound off the tone is warn although the music is 'playing', since that explains the
 * silence. A failed load goes before it. musicOn changes the text but not the tone.
 */
function music({ music: state, on, musicOn }: SoundDiagnostics): DiagLine {
  return {
    label: '音乐',
    tone: state === 'failed' ? 'bad' : !on || state === 'late' ? 'warn' : state === 'playing' ? 'ok' : '',
    value: join(MUSIC[state], `音效${onOff(on)}`, `音乐${onOff(musicOn)}`),
  }
}

/**
 * @param host what the channel's app says of itself, if anything
 * @param now of the player's clock
 */
export function soundDiagnosis(
  sound: SoundDiagnostics,
  { userAgent, host, now }: { userAgent: string; host: string; now: Date },
): NonNullable<SettingsModel['soundDiag']> {
  // An agent in which nothing is recognised gives an empty text, hence the 未知.
  const surroundings: DiagLine[] = [{ label: '环境', tone: '', value: environment(userAgent) || '未知' }]
  // An empty host adds no line, so there are five lines or six.
  if (host) surroundings.push({ label: '宿主', tone: '', value: host })
  // Each part of the time is padded to two digits: 9, 5 and 7 become "09:05:07".
  return {
    at: [now.getHours(), now.getMinutes(), now.getSeconds()].map(part => String(part).padStart(2, '0')).join(':'),
    lines: [audio(sound), output(sound), recordings(sound), music(sound), ...surroundings],
  }
}
