/*
 * Shows the receipt at the end of a shift: a summary, the money, the net amount and the facts,
 * with the buttons below. It keeps no state: everything comes in with the receipt, and presses go
 * out through act.
 */
import './receipt.css'
import type { Act } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import { Phrase } from '../../ui/kit/phrase'
import { type AdTrial, AdTrialPrompt } from '../../ui/kit/receipt/ad-trial'
import { ReceiptDetails, ReceiptResult, ReceiptRow, SummaryLayout } from '../../ui/kit/receipt/receipt'
import { ShareButton } from '../../ui/kit/receipt/share-button'
import type { ReceiptLine, ReceiptModel } from '../drive/shift/models/receipt-model'

/**
 * What the screen adds to the shift's own figures: the state of sharing and of the ad trial. An
 * empty shareNote shows no alert.
 */
export interface ReceiptView extends ReceiptModel {
  canShare: boolean
  shareBusy: boolean
  shareNote: string
  adTrial: AdTrial | null
}

/**
 * Labels serve as keys, so they must differ within one list. A value counts as negative by its
 * leading minus sign, as in "-3".
 */
const rows = (lines: ReceiptLine[]) =>
  lines.map(([label, value, detail]) => (
    <div key={label}>
      <ReceiptRow label={label} value={value} negative={value.startsWith('-')} />
      {detail && <ReceiptDetails details={[{ label: detail }]} />}
    </div>
  ))

export function DeliveryShiftReceipt({ receipt, act }: { receipt: ReceiptView; act: Act }) {
  // While sharing is busy the button that leaves the receipt is disabled too.
  const { family, shareBusy, shareNote } = receipt
  const actions = (
    <>
      {shareNote && <p role="alert">{shareNote}</p>}
      {receipt.canShare && <ShareButton label="分享这一班" busy={shareBusy} onAction={act} />}
      <Button class="primary" action="receipt-done" disabled={shareBusy} onAction={act}>
        回到首页
      </Button>
      <AdTrialPrompt trial={receipt.adTrial} paper onAction={act} />
    </>
  )
  return (
    <div class="rider-receipt" role="dialog" aria-modal="true" aria-label="收工小票">
      <SummaryLayout actions={actions}>
        <h2>收工小票</h2>
        <p class="rider-summary">
          <Phrase>{receipt.summary}</Phrase>
        </p>
        {rows(receipt.money)}
        <ReceiptResult label="本班净收入" amount={receipt.net} />
        {rows(receipt.facts)}
        {family && <p class="rider-family">{family}</p>}
      </SummaryLayout>
    </div>
  )
}
