// The cloud's trace in words, for a player who has no console.
import { twoDigits } from '../../core/figures'
import type { DiagLine } from '../../ui/settings/models/settings-model'
import type { ArchiveTrace, CloudOutcome, CloudTrace, HostFailure } from './trace'

type Tone = DiagLine['tone']

/**
 * Doubles as a marker: conclusion() swaps this prefix for wording that names the source, so an
 * outcome whose text starts with it can say whether the cache or a fresh read was used. The text
 * for invalid begins alike but has no colon in that place, so the swap passes it by.
 */
const READ = '已读到内容：'
const CONCLUSIONS: Record<CloudOutcome, readonly [Tone, string]> = {
  unavailable: ['bad', '接口不可用：当前不在 Pimbo 内或版本过低'],
  'list-failed': ['bad', '列表未取得：请查看上方接口错误'],
  empty: ['warn', '列表为空：云端没有本游戏存档'],
  'download-failed': ['bad', '下载或读取失败：本次未读到有效云档'],
  invalid: ['bad', '已读到内容或云档信息：校验未通过，未恢复'],
  restored: ['ok', `${READ}已恢复到本机`],
  same: ['ok', `${READ}云端与本机进度相同`],
  'local-newer': ['ok', `${READ}本机进度较新，未用云端覆盖`],
  conflict: ['warn', `${READ}与本机进度不同，等待你选择`],
  differs: ['warn', `${READ}与本机进度不同；本次只检测，未切换进度`],
  'waiting-local': ['warn', '本机存档尚未读完，暂不切换进度'],
  hold: ['warn', '本设备云档暂未确认，这一轮暂停上传'],
}
const TRIGGERS = { start: '进入游戏', auto: '定时同步', manual: '手动检测', sync: '检查云同步' }
const CHECKS = { ok: '校验通过', newer: '来自更新版本的游戏', invalid: '存档已损坏', metadata: '名称或标识不符' }
const UPLOADS = { ok: ['ok', '成功'], failed: ['bad', '失败'], pending: ['', '等待回执'] } as const

/**
 * Writes local time. Undefined and 0 both count as not recorded, so the epoch itself can't be
 * shown. getMonth() counts from 0, hence the + 1.
 */
export function stamp(at: number | undefined, withDay = true): string {
  if (!at) return '未记录'
  const date = new Date(at)
  const time = [date.getHours(), date.getMinutes(), date.getSeconds()].map(twoDigits).join(':')
  return withDay ? `${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())} ${time}` : time
}

/**
 * An errno of 0 is a real answer and is shown; undefined, null and an empty string become 未提供. So
 * { errno: 0, errMsg: '' } reads "errno 0 · 未返回说明".
 */
const errorText = ({ errno, errMsg }: HostFailure): string =>
  `errno ${(errno ?? '') === '' ? '未提供' : errno} · ${errMsg || '未返回说明'}`

/**
 * Falsy pieces drop out before joining, which lets callers pass `condition && text`. A bare 0
 * would vanish too, so numbers have to arrive inside a string.
 */
function line(label: string, tone: Tone, ...pieces: unknown[]): DiagLine {
  return { label, tone, value: pieces.filter(Boolean).join(' · ') }
}

/**
 * What is left in failure after the counts are taken out is errno and errMsg. Entries that all
 * belong elsewhere still warn: total 3 and ours 0 gives "共 3 条 · 本游戏 0 条" in the warn tone.
 */
function listLine({ status, total, ours, ...failure }: NonNullable<CloudTrace['list']>): DiagLine {
  if (status === 'failed') return line('列表', 'bad', 'getArchiveList 失败', errorText(failure))
  return line(
    '列表',
    ours ? 'ok' : 'warn',
    'getArchiveList 成功',
    total ? `共 ${total} 条 · 本游戏 ${ours} 条` : '列表为空',
  )
}

function archiveLine({ uuid, fileId, cached, download, filePath, read, check, savedAt }: ArchiveTrace, i: number) {
  // A step that was not reached is undefined and doesn't count as failed.
  const failed = [download, read].some(step => step?.status === 'failed')
  const result = (step: HostFailure & { status: string }, more = '') =>
    step.status === 'failed' ? `失败 · ${errorText(step)}` : `成功${more}`
  // The first match sets the tone: a check other than ok warns even beside a failed step, then a
  // failure is bad, then a cached copy stays neutral. Sizes are in units of 1024 bytes, so 1536
  // bytes read as 1.5 KB.
  return line(
    '云档',
    check && check !== 'ok' ? 'warn' : failed ? 'bad' : cached ? '' : 'ok',
    `第 ${i + 1} 份`,
    `uuid ${uuid || '缺失'}`,
    `fileId ${fileId || '缺失'}`,
    cached && '使用缓存，本次未重新读取',
    download && `getArchiveData ${result(download)}`,
    filePath,
    read && `readFile ${result(read, ` ${((read.bytes ?? 0) / 1024).toFixed(1)} KB`)}`,
    check && CHECKS[check],
    savedAt && `存于 ${stamp(savedAt)}`,
  )
}

function uploadLine(upload: CloudTrace['upload']): DiagLine {
  if (!upload) return line('上传', '', '本次启动尚未上传')
  const [tone, word] = UPLOADS[upload.status]
  return line('上传', tone, `${upload.method} ${word}`, stamp(upload.at, false), tone === 'bad' && errorText(upload))
}

function conclusion({ outcome, trigger, archives }: CloudTrace, busy: boolean): DiagLine {
  if (!outcome) return line('结论', '', busy ? '正在检查…' : '等待下一次云同步检查')
  const [tone, text] = CONCLUSIONS[outcome]
  // Only a manual check may claim a fresh read, and a single cached archive overrides that claim
  // in the next line.
  const reread = trigger === 'manual' && ['same', 'differs', 'local-newer'].includes(outcome)
  const source = archives?.some(({ cached }) => cached) ? '缓存比对：' : reread ? '本次重新读取成功：' : READ
  return line('结论', tone, text.replace(READ, source))
}

export function cloudDiagnostics(
  trace: CloudTrace,
  busy: boolean,
  device: { kernel: string; host: string },
): DiagLine[] {
  // archives defaults to an empty list, so a look that ended before the archives adds no rows for
  // them.
  const { at, trigger, capabilities, list, archives = [], more, upload, lastFailure } = trace
  const { host, cloud, files, directory } = capabilities
  const has = (name: string, there: boolean) => `${name} ${there ? '可用' : '缺失'}`
  const allThere = cloud && files && directory
  // Absent parts spread as empty arrays and leave no blank row. A trace without list, archives,
  // more and lastFailure gives six lines; upload and conclusion have wording of their own for
  // nothing yet.
  return [
    line('入口', '', host ? 'Pimbo 内' : '浏览器（无 Pimbo 接口）'),
    line('环境', '', device.kernel || '未知', device.host),
    line('接口', allThere ? 'ok' : 'bad', has('云存档', cloud), has('文件系统', files), has('用户目录', directory)),
    line('检查', '', at ? `${stamp(at)} · ${TRIGGERS[trigger]}` : '尚未检查'),
    ...(list ? [listLine(list)] : []),
    ...archives.map(archiveLine),
    ...(more ? [line('云档', 'warn', `另有 ${more} 份已检查，逐份详情仅显示前 4 份`)] : []),
    uploadLine(upload),
    conclusion(trace, busy),
    ...(lastFailure
      ? [line('历史', '', `上次失败 ${stamp(lastFailure.at)}`, lastFailure.method, errorText(lastFailure))]
      : []),
  ]
}
