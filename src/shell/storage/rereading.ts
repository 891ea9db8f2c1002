// A second look at channels that failed when the save was read. What turns up there waits for the player's choice, and a
// channel takes saves again only when nothing on it can be lost.
import { contents, judge } from './contents'
import { type Copy, foundCopy, newer, type Parse, readCopy } from './copies'
import { failureDetail, TIMEOUT } from './store'
import { type Channel, listFound, pickBackend, primaryReady, probe, ready, type Vault } from './vault'
import type { Writing } from './writing'

export interface RecheckResult {
  /** channels that can take saves from now on */
  confirmed: number
  /** copies of earlier progress that nobody knew of */
  found: number
}

export function createRereading(vault: Vault, { changed, renew }: Pick<Writing, 'changed' | 'renew'>) {
  const { channels, flags } = vault
  let rechecking: Promise<RecheckResult> | null = null

  /** The game may still have to be confirmed against a channel that nobody could read. */
  const unconfirmed = (): boolean =>
    !primaryReady(vault) &&
    channels.some(
      ({ present, blocked, safe, settled, writable }) => present && !blocked && ((!safe && !settled) || !writable),
    )

  async function recheckChannel(
    channel: Channel,
    parse: Parse,
    timeout: number,
    stale: () => boolean,
    result: RecheckResult,
  ): Promise<void> {
    const { copies, ring } = await contents(vault, channel, timeout)
    if (stale()) return
    if (copies.some(({ ok }) => !ok)) {
      channel.reads = copies.map(answer =>
        !answer.ok ? `读取失败 / ${failureDetail(answer)}` : answer.v === null ? '无存档' : '已读到',
      )
      return
    }
    const { valid, damage } = judge(vault, channel, copies, parse)
    channel.ring = ring
    if (!valid.length && !damage.length) {
      channel.safe = true
      if (channel.writable) result.confirmed++
      return
    }
    channel.settled = channel.readable = true
    channel.blocked = damage.length > 0
    channel.foreign = valid.map(copy => foundCopy(copy))
    result.found += channel.foreign.filter(copy => listFound(vault, copy)).length
  }

  async function recheckAll(parse: Parse, timeout: number, result: RecheckResult): Promise<void> {
    const { line } = vault
    const stale = (): boolean => vault.line !== line || flags.restoring
    const unread = channels.filter(({ present, safe, settled }) => present && !safe && !settled)
    await Promise.all(unread.map(channel => recheckChannel(channel, parse, timeout, stale, result)))
    const locked = channels.filter(
      ({ present, writable, blocked, safe, settled }) => present && !writable && !blocked && (safe || settled),
    )
    await Promise.all(
      locked.map(async channel => {
        await probe(channel)
        if (!channel.writable) return
        pickBackend(vault)
        if (channel.safe) result.confirmed++
      }),
    )
    if (vault.line === line) flags.provisional = unconfirmed()
  }

  /** A copy of the line that is played, and no later state of it than the one that the game began with. */
  function isOutgrown(copy: Copy, parse: Parse): boolean {
    if (vault.loaded === null || copy.line?.id !== vault.line?.id) return false
    return !newer(copy, readCopy(vault.loaded, parse, copy.name, false))
  }

  async function reopenChannel(channel: Channel, parse: Parse): Promise<void> {
    await probe(channel)
    if (!channel.writable || channel.safe) return
    const { copies, ring } = await contents(vault, channel, TIMEOUT)
    if (flags.restoring || channel.safe || channel.settled || copies.some(({ ok }) => !ok)) return
    const { valid, damage } = judge(vault, channel, copies, parse)
    channel.ring = ring
    channel.safe = !damage.length && valid.every(copy => isOutgrown(copy, parse))
  }

  return {
    /** The player tries again: a channel that failed at the start is opened if it has recovered and holds nothing to lose. */
    async reopen(): Promise<void> {
      const { parse } = vault
      if (!parse || !flags.canSave || flags.restoring) return
      renew()
      const closed = channels.filter(channel => channel.present && !ready(channel) && !channel.blocked)
      if (!closed.length) return
      await Promise.all(closed.map(channel => reopenChannel(channel, parse)))
      pickBackend(vault)
      flags.readWarning &&= channels.some(({ present, safe }) => present && !safe)
      flags.provisional &&= unconfirmed()
      changed()
    },

    unconfirmed,

    /** The save is read anew: a look that is still under way belongs to the last time. */
    forget(): void {
      rechecking = null
    },

    /** Reads again what could not be read at the start. Copies found there wait for the player's choice. */
    recheck(timeout = TIMEOUT): Promise<RecheckResult> {
      if (rechecking) return rechecking
      const result: RecheckResult = { confirmed: 0, found: 0 }
      const { parse } = vault
      if (!flags.provisional || !vault.line || !parse || flags.restoring) return Promise.resolve(result)
      const running = recheckAll(parse, timeout, result)
        .catch(error => console.error('[save]', error))
        .then(() => {
          if (rechecking === running) rechecking = null
          changed()
          return result
        })
      rechecking = running
      return running
    },
  }
}
