// What the board and the receipt have in common.
import './parts.css'
import type { ComponentChildren } from 'preact'
import { formatYuan } from '../../core/figures'
import { passes } from '../../ui/career-sheets'
import { hic } from '../../ui/icons/draw'
import type { Act } from '../../ui/kit/actions'
import { AppSheetFrame } from '../../ui/kit/modals/app-sheet'

interface FreightSheetProps {
  title: string
  sub: string
  pending: boolean
  onAction: Act
  children: ComponentChildren
}

export const FreightSheet = ({ pending, onAction, ...sheet }: FreightSheetProps) => (
  <AppSheetFrame
    {...sheet}
    app="freight"
    icon={hic('freight-app')}
    panelClass="freight-sheet"
    closeAction="back"
    disabled={pending}
    onClose={() => onAction('back')}
  />
)

/** The sheets stay as they are while they are open: what is unfolded, scrolled and focused. */
export const SHEET_RULES = {
  preserveState: true,
  allowAction: passes,
}

export const signed = (minor: number): string => `${minor < 0 ? '−' : ''}${formatYuan(Math.abs(minor))}`

export const KingIcon = ({ size }: { size: number }) => (
  <img src="./assets/freight-king-icon.webp" width={size} height={size} alt="" />
)

export const Fold = ({ title, aside, children }: { title: string; aside?: string; children: ComponentChildren }) => (
  <details class="fold">
    <summary>
      {title}
      {aside && <small>{aside}</small>}
    </summary>
    {children}
  </details>
)

/** From one city to the next, as on a freight note. */
export const Way = ({ from, to }: { from: string; to: string }) => (
  <h3 class="way">
    {from}
    <span> → </span>
    {to}
  </h3>
)
