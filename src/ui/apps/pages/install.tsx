/*
 * Draws the install page shared by the three careers, from one snapshot and a table of words keyed
 * by career. The conditions come first with their marks, then a reason or a save notice where
 * there is one, then the two buttons. While a save is pending both buttons are shut. The install
 * action carries the career's name, while a retry uses one action for all three.
 */
import './install.css'
import type { AppOffer } from '../../../shell/save/rules'
import { Button, SaveHelpButton } from '../../kit/button'
import { PendingNotice } from '../../kit/pending-notice'
import type { Saving } from '../models/offers'
import type { PageProps } from '../pieces'

type Career = 'bus' | 'freight' | 'delivery'
export type InstallModel = AppOffer & Omit<Saving, 'label'> & { career: Career }

/**
 * heading and tier may be left out, and the page then drops the title or the tier condition;
 * delivery has neither.
 */
const WORDS: Record<Career, { heading?: string; text: string; tier?: string }> = {
  bus: {
    heading: '把公交开进生活',
    text: '从社区、郊区到跨城旅游，驾驶六条特色线路，经营各自的口碑。',
    tier: '金牌车主及以上',
  },
  freight: { text: '驾驶货车往返七座城市，承运普货、易碎品和急件。', tier: '银牌车主及以上' },
  delivery: {
    text: '穿街走巷抢单、取餐、送上门，每天都在和时间赛跑。有一天我梦见自己一直在跑，一直跑，跑到世界的尽头。',
  },
}
/** The list of conditions says it already. */
const SAID = '达到金牌车主后可以安装'

/**
 * An undefined met counts as unmet and gets the empty circle.
 */
const Condition = ({ met, text }: { met?: boolean; text: string }) => (
  <li class={met ? 'met' : ''}>{`${met ? '✓' : '○'} ${text}`}</li>
)

export function InstallPage({ snapshot, onAction }: PageProps<InstallModel>) {
  // Where the offer gives gold, it decides the tier condition. levelMet steps in just when gold is
  // null or undefined, so a false gold stays unmet.
  const { career, priceMinor, gold, levelMet, enough, canInstall, reason, pending, busy, error } = snapshot
  const { heading, text, tier } = WORDS[career]
  // Ten minor units make one yuan here, so a priceMinor of 5000 reads ¥500.
  const price = `¥${priceMinor / 10}`
  return (
    <div class="app-page install">
      <img src={`./assets/install-${career}.svg`} width="400" height="260" alt="" />
      <div class="app-section">
        {heading && <h3>{heading}</h3>}
        <p>{text}</p>
        <ul class="app-panel-card">
          {tier && <Condition met={gold ?? levelMet} text={tier} />}
          <Condition met={enough} text={`一次性安装费 ${price}`} />
        </ul>
        {reason && !pending && reason !== SAID && <p class="app-help">{reason}</p>}
        {error ? (
          <PendingNotice
            message={error}
            retryLabel="重试保存安装"
            retryAct="career-save-retry"
            retryDisabled={busy}
            onRetry={event => onAction('career-save-retry', event)}
          >
            <SaveHelpButton onAction={onAction} />
          </PendingNotice>
        ) : (
          pending && <PendingNotice plain message="正在保存安装信息…" />
        )}
        <div class="install-choice">
          <Button
            class="primary"
            action={`${career}-install`}
            disabled={pending || !canInstall}
            why={pending ? '' : reason || '现在还不能安装'}
            onAction={onAction}
          >
            {`花 ${price} 安装`}
          </Button>
          <Button action="app-close" disabled={pending} onAction={onAction}>
            暂不安装
          </Button>
        </div>
      </div>
    </div>
  )
}
