/*
 * Draws the two pages that replace the phone's main view: the figures and orders of the running
 * shift, and the family's chat. Both are built afresh from the page model they are given and
 * change nothing themselves. A press goes through `Press`, which hands an action string to `act`;
 * orders and the battery swap share the `target:` prefix. The chat alone holds on to an element,
 * its scrolling feed, to bring the newest message into view.
 */
import './pages.css'
import { useLayoutEffect, useRef } from 'preact/hooks'
import { Avatar } from '../../../ui/family/avatar'
import type { Act } from '../../../ui/kit/actions'
import { Phrase } from '../../../ui/kit/phrase'
import { ProgressBar } from '../../../ui/kit/progress-bar'
import type { FamilyPage, ShiftPage } from '../../drive/shift/models/pages'
import { Press, Stage } from './cards'

export function ShiftSoFar({ page, act }: { page: ShiftPage; act: Act }) {
  const { battery, orders, rankNext, rush, stars } = page
  // `stars` and `rankNext` must be empty strings when there is nothing to tell: they are joined
  // into text, where null or false would be printed as a word. With 4.6 the line ends in 4.6 星.
  return (
    <div class="rp-page rp-scroll">
      <section class="rp-sum">
        <small>本班净收入</small>
        <b class="rp-pay">{page.net}</b>
        <Phrase>{`已送 ${page.delivered} 单 · 准时 ${page.onTime} 单${stars && ` · ${stars} 星`}`}</Phrase>
        <small>{page.periodLeft}</small>
      </section>
      <h4>手上的单 {orders.length > 1 && <small>按推荐顺序</small>}</h4>
      <section>
        {orders.map(({ id, active, due, name, stage, sub, tone }) => (
          <Press key={id} class="rp-stop rp-order" aria-current={active} action={`target:${id}`} act={act}>
            <Stage stage={stage} />
            <b>{name}</b>
            <small class={tone}>{due}</small>
            <small class="rp-sub">{(active ? '导航中 · ' : '') + sub}</small>
          </Press>
        ))}
        {orders.length === 0 && <small>手上没有单</small>}
      </section>
      {rush && (
        <section>
          <Phrase>{rush.text}</Phrase>
          <ProgressBar value={rush.share} max={1} label={rush.label} />
        </section>
      )}
      <section>
        <Phrase>{page.rank + (rankNext && ` · ${rankNext}`)}</Phrase>
        <small>{page.service}</small>
      </section>
      {battery && (
        <section>
          <b class={battery.tone}>{battery.text}</b>
          <div class="rp-keys">
            {battery.spare && (
              <Press action="spare" act={act}>
                换上备用电池
              </Press>
            )}
            {battery.swap && (
              <Press action="target:swap" act={act}>
                去换电
              </Press>
            )}
          </div>
        </section>
      )}
    </div>
  )
}

export function FamilyChat({ page: { picked, messages, pending }, act }: { page: FamilyPage; act: Act }) {
  const feed = useRef<HTMLDivElement>(null)
  // Runs before the browser paints, so the feed never shows at its old place first. It depends on
  // the last message's id alone: other redraws leave a reader who has scrolled up where he is.
  useLayoutEffect(() => feed.current?.scrollTo(0, feed.current.scrollHeight), [messages.at(-1)?.id])
  const nothing = picked ? '家里还没有消息' : '还没有选家庭背景，在首页「我的家」里选好后，家里人会在这里说话。'
  // Without a chosen family, messages are held back even if there are some, and the hint to choose
  // one appears.
  const shown = picked ? messages : []
  return (
    <>
      <div class="rp-page rp-scroll" ref={feed}>
        {shown.map(({ id, who, avatar, name, text }) => (
          <div key={id} class="rp-said">
            <Avatar who={who} avatar={avatar} />
            <b>{name}</b>
            <p>{text}</p>
          </div>
        ))}
        {shown.length === 0 && <small class="rp-nothing">{nothing}</small>}
      </div>
      {pending && (
        <div class="rp-keys">
          <Press class="main" action="fam-reply" act={act}>{`给${pending.name}回语音`}</Press>
        </div>
      )}
    </>
  )
}
