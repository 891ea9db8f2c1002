/*
 * Checks the texts by which a player's device and sound are described. The first test feeds user
 * agents to environment, the second a full set of readings to soundDiagnosis. Both compare whole
 * strings, so a changed word, separator or order of parts fails them.
 */
import { expect, test } from 'vitest'
import { silentSound } from '../../../cabin/silent.fixture'
import type { SoundDiagnostics } from '../../../cabin/sound'
import { environment } from './environment'
import { soundDiagnosis } from './sound-diagnosis'

// The first agent names Safari too, yet Chrome wins; WebKit is named only where no Chrome is
// found. An empty agent gives an empty text.
test.each([
  [
    'Mozilla/5.0 (Linux; Android 14; K) AppleWebKit/537.36 Chrome/126.0.0.0 Mobile Safari/537.36',
    'Android 14 · Chrome 126',
  ],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 Safari/604.1', 'iOS 17.4 · WebKit'],
  ['Mozilla/5.0 (Phone; OpenHarmony 5.0) ArkWeb/4.1.6.1 Mobile', 'HarmonyOS 5.0 · ArkWeb 4.1.6.1'],
  ['Mozilla/5.0 (X11) Chrome/140.0.0.0', 'Chrome 140'],
  ['', ''],
])('the browser %s', (userAgent, known) => {
  expect(environment(userAgent)).toBe(known)
})

test('a silent phone tells why it is silent', () => {
  // Later spreads win over the silent fixture, which still supplies what is not named, such as the
  // engine.
  const diagnostics: SoundDiagnostics = {
    ...silentSound().diagnostics(),
    ...{ context: 'running', clock: 'stalled', rate: 44100, time: 12.34, rebuilds: 2, rebuildReason: 'toggle' },
    ...{ on: false, musicOn: true, music: 'playing', page: 'visible', outputs: 2, held: true },
    recordings: { status: 'done', total: 58, ok: 57, bad: 1 },
  }
  // Months count from 0, so 4 is May. The date is built and read in local time, which makes the
  // result the same in every time zone.
  const { at, lines } = soundDiagnosis(diagnostics, { userAgent: '', host: '', now: new Date(2026, 4, 1, 9, 5, 7) })
  expect(at).toBe('09:05:07')
  expect(lines.map(({ label, tone, value }) => `${label} ${tone}: ${value}`)).toEqual([
    '音频 bad: 运行中 · 44.1 kHz · 时钟停滞 · 12.3 秒 · 重建 2 次（开关音效）',
    '输出 warn: 声道 2 · 页面可见 · 广告静音中',
    '录音 bad: 已就绪 57/58，1 段解不了 · 发动机无',
    '音乐 warn: 播放中 · 音效关 · 音乐开',
    '环境 : 未知',
  ])
})
