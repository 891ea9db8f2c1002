import './book-frame.css'
import type { ComponentChildren } from 'preact'
import { useRef } from 'preact/hooks'
import { clamp } from '../../../core/math'
import { ModalDialog } from '../../kit/modals/modal-dialog'
import { CarMark } from '../../phone/mini-map'
import { useSize } from '../use-size'
import type { CarOnPage } from './trip-book'

/** px of the map's side, and of the column beside it with its gap */
const SIDE = { least: 120, most: 720 }
const COLUMN = 252

const sum = (element: Element, ...lengths: string[]): number =>
  lengths.reduce((px, name) => px + Number.parseFloat(getComputedStyle(element).getPropertyValue(name)), 0)

/** The map is as large a square as fits: above the rest, or beside it. */
function arrange(backdrop: HTMLElement): void {
  const panel = backdrop.firstElementChild as HTMLElement
  const lay = (side: number, arrangement: string) => {
    backdrop.style.setProperty('--side', `${side}px`)
    backdrop.dataset.arrangement = arrangement
  }
  const frame = 2 * sum(panel, 'padding-right', 'border-right-width')
  const width = backdrop.clientWidth - sum(backdrop, 'padding-left', 'padding-right') - frame
  const height = backdrop.clientHeight - sum(backdrop, 'padding-top', 'padding-bottom')
  // As wide as it would be, for that decides how the texts break.
  lay(Math.min(width, SIDE.most), 'tried')
  const stacked = Math.min(width, height - panel.offsetHeight)
  const wide = Math.min(width - COLUMN, height - frame)
  lay(clamp(Math.floor(Math.max(stacked, wide)), SIDE.least, SIDE.most), wide > stacked ? 'wide' : 'stacked')
}

interface BookFrameProps {
  title: string
  class: string
  onClose(): void
  onEscape?(): void
  children: ComponentChildren
}

/** The dialog of both books. Its child of the class `rb-square` is the map. */
export function BookFrame({ class: look, ...dialog }: BookFrameProps) {
  const backdrop = useRef<HTMLDivElement>(null)
  useSize([backdrop], () => arrange(backdrop.current!))
  return (
    <ModalDialog
      {...dialog}
      class={`road-book ${look}`}
      titleId="roadbook-title"
      closeButton
      closeLabel="关闭路书，继续驾驶"
      element={backdrop}
    />
  )
}

export const Car = ({ at, heading }: CarOnPage) => (
  <CarMark transform={`translate(${at}) rotate(${heading.toFixed(0)}) scale(0.62)`} />
)
