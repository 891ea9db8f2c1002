import type { Save } from './save/record'

export type TransactionScope =
  'taxi' | 'bus' | 'freight' | 'trip' | 'delivery' | 'home' | 'assist' | 'titles' | 'navigation'

/** A change of the save that moves money or must not happen twice: applied once, written until confirmed. */
export interface SaveTransaction {
  readonly scope: TransactionScope
  readonly kind: string
  /** what the screens show for the pending write */
  readonly label: string
  /** the save with the change applied; becomes the live save when the write is confirmed, unchanged until then */
  readonly candidate: Save
  /** the text of the candidate: every attempt writes exactly this */
  readonly raw: string
  readonly receipt: unknown
  /** a bus run begun from the home screen */
  readonly homeStart: boolean
  readonly view: '' | 'shop' | 'garage'
  busy: boolean
  /** empty, or why the last attempt is not confirmed */
  error: string
}

export interface Transactions {
  /** the one open transaction of the game */
  readonly open: SaveTransaction | null
  /**
   * @param mutation changes the candidate in place and returns the receipt; called at most once
   * @param after runs once the change is committed
   */
  begin<Receipt>(
    scope: TransactionScope,
    kind: string,
    label: string,
    mutation: (candidate: Save) => Receipt,
    after?: (receipt: Receipt) => void,
    view?: 'shop' | 'garage',
  ): Promise<boolean>
  /** Writes the same text again. */
  retry(): Promise<boolean>
}
