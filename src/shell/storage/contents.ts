// What a channel holds of the save: its main copy, the backup, and the snapshots of earlier starts.
import { type Copy, isMoment, newest, type Parse, readCopy, unknownLine } from './copies'
import { stampIn } from './other-page'
import { type Answer, failureDetail } from './store'
import type { Channel, Slot, Vault } from './vault'

type Stored = Answer<string | null>

/** What the texts of a channel turned out to be. */
interface Findings {
  valid: Copy[]
  /** error codes of the copies that are no save of this game */
  damage: string[]
}

const SNAPSHOTS = [0, 1, 2]

function asSlot(answer: Stored): Slot {
  if (!answer.ok) return { ok: false, at: 0, raw: null }
  if (answer.v === null) return { ok: true, at: 0, raw: null }
  try {
    const { at, raw } = JSON.parse(answer.v) as { at?: unknown; raw?: unknown }
    if (typeof raw === 'string' && isMoment(at)) return { ok: true, at, raw }
  } catch {
    // a broken slot
  }
  return { ok: true, at: 0, raw: '' }
}

/** @param timeout ms for each text */
export async function contents(
  { key }: Vault,
  { store }: Channel,
  timeout: number,
): Promise<{ copies: Stored[]; ring: Slot[] }> {
  const pass = {}
  const read = (ending: string) => store.read(key + ending, timeout, pass)
  const [copies, slots] = await Promise.all([
    Promise.all(['', '/backup'].map(read)),
    Promise.all(SNAPSHOTS.map(slot => read(`/snap/${slot}`))),
  ])
  return { copies, ring: slots.map(asSlot) }
}

/** Judges the main copy and the backup of a channel. Their texts are never quoted in a message. */
export function judge(vault: Vault, channel: Channel, copies: readonly Stored[], parse: Parse): Findings {
  const findings: Findings = { valid: [], damage: [] }
  channel.reads = copies.map((answer, part) => {
    if (!answer.ok) return `读取失败 / ${failureDetail(answer)}`
    const raw: unknown = answer.v
    if (raw === null) return '无存档'
    try {
      const copy = readCopy(raw, parse, channel.name, part === 1)
      if (copy.line?.pending.some(name => !vault.channels.some(known => known.name === name))) throw unknownLine()
      vault.stamp = Math.max(vault.stamp, copy.stamp)
      findings.valid.push(copy)
      return '有效存档'
    } catch (thrown) {
      const { code, name } = thrown as { code?: string; name?: string }
      findings.damage.push(code ?? '')
      if (typeof raw !== 'string') return `校验失败 / ${code ?? name} / ${typeof raw}`
      vault.unreadable.push({ label: `${channel.store.label} · ${part ? '备份' : '主档'}`, raw })
      return `校验失败 / ${code ?? name} / ${raw.length} 字符`
    }
  })
  const [main] = copies
  channel.opened = main?.ok ? main.v : null
  // Only the first look counts: what a later one finds anew was written by another page.
  if (!channel.seen) vault.knownStamps.add(stampIn(channel.opened))
  channel.seen ||= !!main?.ok
  const best = newest(findings.valid)
  channel.record = best ? { raw: best.raw, confirmed: 0 } : null
  return findings
}
