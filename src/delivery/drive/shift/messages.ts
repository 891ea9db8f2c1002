// One line at a time for the rider: on his phone, or in a red bubble when he did what he may not.
import { lifetime } from '../../profile'
import type { RiderShift } from './shift'

export interface Message {
  text: string
  tone: 'ok' | 'warn'
  seconds: number
}

/** What is said once: of the battery until it is full again, of the period and its surge until the next shift. */
export type Told = 'low' | 'flat' | 'surge-near' | 'surge' | 'period-near' | 'period-over'

const MOST_WAITING = 3
const COACHING = { accept: '按住油门，跟着路面箭头骑到店', pickup: '取到餐了，骑到楼下停稳再滑动送达' }

export const messages = {
  flash(text: string, tone: Message['tone'] | 'ban' = 'ok', seconds = 4): void {
    if (this.disposed) return
    if (tone === 'ban') this.ban = { text, until: this.time + seconds, id: (this.ban?.id ?? 0) + 1 }
    // The pause hides the phone.
    else if (this.paused && tone === 'warn') this.stage.tell(text)
    else if (this.saving || this.verdictView) {
      const others = this.toastQueue.filter(waiting => waiting.text !== text)
      this.toastQueue = [...others, { text, tone, seconds }].slice(-MOST_WAITING)
    } else this.showToast({ text, tone, seconds })
  },

  showToast({ text, tone, seconds }: Message): void {
    this.toast = { text, tone, until: this.time + seconds }
  },

  toastTick(): void {
    if (this.toast && this.toast.until <= this.time) this.toast = null
    const next = !this.toast && !this.verdictView && this.toastQueue.shift()
    if (next) this.showToast(next)
  },

  /** From the game around the shift. */
  notice(text: string): void {
    if (this.receipt) this.shareNote = text
    else this.flash(text, 'warn', 5)
    this.paint()
  },

  /** A rule refuses by throwing the player's sentence. */
  attempt<Result>(rule: () => Result): Result | null {
    try {
      return rule()
    } catch (refusal) {
      this.flash((refusal as Error).message, 'warn')
      return null
    }
  },

  /** Whether this is still to be said; from now on it has been. */
  firstTime(what: Told): boolean {
    return !this.told.has(what) && !!this.told.add(what)
  },

  /** He has never delivered anything. */
  coaching(): boolean {
    return lifetime(this.profile).delivered === 0
  },

  coach(step: keyof typeof COACHING): void {
    if (!this.coaching() || this.coached === step) return
    this.coached = step
    this.flash(COACHING[step], 'ok', 7)
  },

  sound(name: string): void {
    if (this.data.career.sound) this.stage.play(name)
  },
} satisfies ThisType<RiderShift>
