/*
 * Draws the household settings and the notice of a save that is still open. Both read the same
 * `growth` state: while `pending` is true the settings are disabled and the notice appears, and
 * `busy` tells whether the save is being written or waits to be tried again.
 */
import type { Act } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import { PendingNotice } from '../../ui/kit/pending-notice'
import { REBIRTH } from './acts/background'
import type { LivedIn } from './home-snapshot'
import type { RoomsModel } from './rooms/rooms'
import { GenderChoice } from './setup'

interface SaveNoticeProps {
  change: Pick<RoomsModel, 'pending' | 'busy' | 'error'>
  /**
   * Title while `busy`; the retry label is then blank.
   */
  writing: string
  /**
   * Title once the writing has stopped without being confirmed; the retry is then offered.
   */
  unconfirmed: string
  onAction: Act
}

/** A change of the home that is being written, or that failed and can be tried again. */
export const SaveNotice = ({ change: { pending, busy, error }, writing, unconfirmed, onAction }: SaveNoticeProps) =>
  pending ? (
    <div class={`home-saving ${busy ? 'busy' : ''}`}>
      <PendingNotice
        plain
        title={busy ? writing : unconfirmed}
        message={error}
        showMessage={!!error}
        retryLabel={busy ? '' : '重试同一笔保存'}
        retryAct="home-save-retry"
        retryPrimary={false}
        onRetry={() => onAction('home-save-retry')}
      >
        <Button class="quiet" action="home-save-help" onAction={onAction}>
          存档帮助
        </Button>
      </PendingNotice>
    </div>
  ) : null

/**
 * Both the gender choice and the rebirth wait for an open transaction, so neither starts a second
 * change on top of it.
 */
export const HomeSettings = ({ snapshot: { who, growth }, onAction }: { snapshot: LivedIn; onAction: Act }) => (
  <>
    <section class="home-card home-settings">
      <h2>家庭设置</h2>
      <GenderChoice who={who} disabled={growth.pending} onAction={onAction} />
      <p class="note">四个职业共用这个家。{REBIRTH}</p>
      <Button class="red" action="reborn" disabled={growth.pending} onAction={onAction}>
        我要重生
      </Button>
    </section>
    <SaveNotice change={growth} writing="正在保存重生进度…" unconfirmed="重生保存尚未确认" onAction={onAction} />
  </>
)
