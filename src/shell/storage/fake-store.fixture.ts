// A store for tests that fails in every way in which a real one does.
import type { Answer, ChannelName, Probe, Store } from './store'

/** `hang` writes and never answers, `lose` answers that nothing came back. */
export type Fault = 'lose' | 'hang' | 'hang before writing' | 'late'

const never = new Promise<never>(() => {})

export class FakeStore implements Store {
  present = true
  writable = true
  /** reads never come back in time */
  deaf = false
  /** the keys written, in order */
  log: string[] = []
  /** what happens to the next writes, by their number from now on */
  faults: (Fault | undefined)[] = []

  constructor(
    readonly name: ChannelName,
    /** what lies on the device: hand it to the next store to start again */
    readonly texts = new Map<string, string>(),
  ) {}

  get label(): string {
    return { ls: '浏览器本地存储', idb: 'IndexedDB（备用通道）' }[this.name as string] ?? this.name
  }

  async probe(): Promise<Probe> {
    return { present: this.present, writable: this.writable }
  }

  async read(key: string, timeout: number): Promise<Answer<string | null>> {
    if (!this.deaf) return { ok: true, v: this.texts.get(key) ?? null }
    await new Promise(resolve => setTimeout(resolve, timeout))
    return { ok: false, timeout: true }
  }

  peek(key: string): string | null {
    return (this.name === 'ls' && !this.deaf && this.texts.get(key)) || null
  }

  /** A write that answers late has happened when it was asked for. */
  renew(): void {}

  put(key: string, text: string): boolean | Promise<boolean> {
    const fault = this.faults.shift()
    this.log.push(key)
    if (fault !== 'lose' && fault !== 'hang before writing') this.texts.set(key, text)
    if (fault === 'hang' || fault === 'hang before writing') return never
    if (fault === 'late') return new Promise(resolve => setTimeout(() => resolve(true), 6000))
    return this.name === 'ls' ? !fault : Promise.resolve(!fault)
  }
}
