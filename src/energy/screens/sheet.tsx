// Lies over the street while the vehicle refuels: what can be chosen, how it fills up, and what it cost.
import './sheet.css'
import type { RefObject } from 'preact'
import { useLayoutEffect, useRef, useState } from 'preact/hooks'
import type { Act } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import { EnergyKindIcon } from '../../ui/kit/energy/energy-icon'
import { useDragScroll } from '../../ui/kit/gestures/drag-scroll'
import { Phrase } from '../../ui/kit/phrase'
import { AtlasImage } from '../../ui/kit/pictures/atlas-image'
import type { Sprite } from '../../ui/kit/pictures/sprites'
import { firstButton, useReturnedFocus } from './focus'
import { Meter } from './meter'
import type { EnergySheetModel, OptionRow } from './models/sheet'
import type { SheetButton } from './models/words'

/**
 * `initialCompact` counts for the first draw only; after that the width of the parent element
 * decides.
 */
export interface EnergySheetProps {
  model: EnergySheetModel
  initialCompact?: boolean
  onAction: Act
}

/** px of width below which everything is stacked */
export const COMPACT = 360

/**
 * The phase chooses the body, and a receipt chooses the header, where its title takes the place of
 * the station's name. The panel element stays the same through all phases, so the focus has to be
 * moved by hand when the buttons change.
 */
export function EnergySheet({ model, initialCompact = false, onAction }: EnergySheetProps) {
  const { phase, stationName, typeLabel, status, receipt, note, warning, primary, secondary } = model
  const panel = useRef<HTMLDivElement>(null)
  const body = useRef<HTMLDivElement>(null)
  const isCompact = useCompact(panel, initialCompact)
  useDragScroll(body)
  useReturnedFocus()
  // A new phase has new buttons.
  useLayoutEffect(() => {
    // While choosing, the leave button gets the focus ahead of the options and of start. The other
    // phases have no `energy:leave`, so firstButton is asked, and failing that the panel takes the
    // focus itself, which its tabIndex of -1 permits.
    const leave = panel.current?.querySelector<HTMLElement>('[data-act="energy:leave"]')
    const first = leave ?? firstButton(panel.current) ?? panel.current
    first?.focus({ preventScroll: true })
  }, [phase])

  return (
    <div
      ref={panel}
      class={`energy-panel ${phase} ${isCompact ? 'compact' : ''}`}
      role="dialog"
      aria-label={`${stationName} 补能`}
      tabIndex={-1}
    >
      {receipt ? (
        <header>
          <h2>
            <i aria-hidden="true">✓</i>
            {receipt.title}
          </h2>
        </header>
      ) : (
        <header>
          <h2>{stationName}</h2>
          <span>{phase === 'choose' ? typeLabel : status}</span>
        </header>
      )}
      <div class="energy-body" ref={body}>
        {receipt && (
          <>
            <p class="line">
              <Phrase>{receipt.line}</Phrase>
            </p>
            <p>{receipt.minutes}</p>
          </>
        )}
        {phase === 'choose' && <Choosing model={model} onAction={onAction} />}
        {phase === 'running' && <Filling model={model} />}
      </div>
      <footer>
        {phase === 'choose' && note && (
          <p>
            <Phrase>{note}</Phrase>
          </p>
        )}
        {phase !== 'done' && warning && (
          <p class="warn">
            <Phrase>{warning}</Phrase>
          </p>
        )}
        <div>
          <Press button={secondary} onAction={onAction} />
          <Press button={primary} look="primary" onAction={onAction} />
        </div>
      </footer>
    </div>
  )
}

/**
 * A null button draws nothing, so the footer can keep both places in every phase: primary is null
 * while running, secondary once done.
 */
const Press = ({ button, look, onAction }: { button: SheetButton | null; look?: string; onAction: Act }) =>
  button && (
    <Button class={look} action={button.action} disabled={button.disabled} why={button.why} onAction={onAction}>
      {button.label}
    </Button>
  )

/**
 * Watches the parent's width, not the panel's own. Exactly 360 px is not compact, 359 is. A
 * ResizeObserver reports once when it starts observing, so a wrong initial guess is corrected even
 * if the size doesn't change afterwards.
 */
function useCompact(panel: RefObject<HTMLElement | null>, initial: boolean): boolean {
  const [isCompact, setCompact] = useState(initial)
  useLayoutEffect(() => {
    const host = panel.current?.parentElement
    if (!host) return
    const watch = new ResizeObserver(() => {
      // Hidden, it has no width.
      if (host.clientWidth) setCompact(host.clientWidth < COMPACT)
    })
    watch.observe(host)
    // Without this the observer would go on setting state after the sheet is gone.
    return () => watch.disconnect()
  }, [panel])
  return isCompact
}

function Choosing({ model, onAction }: EnergySheetProps) {
  const { vehicleLabel, fromPercent, toPercent, rangeFrom, rangeTo, options } = model
  return (
    <>
      <p>{vehicleLabel}</p>
      <div class="energy-level">
        <Meter percent={fromPercent} target={toPercent} />
        <b>
          {fromPercent}% → {toPercent}%
        </b>
      </div>
      <p>
        续航 {rangeFrom} → {rangeTo}
      </p>
      <Options options={options} onAction={onAction} />
    </>
  )
}

/** Where the arrow keys lead among `count` choices. */
const KEYS: Record<string, (at: number, count: number) => number> = {
  // Adding `count` before the modulo keeps the step back from going negative: from 0 of 3 it gives
  // (0 + 3 - 1) % 3 = 2, the last choice.
  ArrowLeft: (at, count) => (at + count - 1) % count,
  ArrowUp: (at, count) => (at + count - 1) % count,
  // Wraps at the end: from 2 of 3 it gives 3 % 3 = 0.
  ArrowRight: (at, count) => (at + 1) % count,
  ArrowDown: (at, count) => (at + 1) % count,
  Home: () => 0,
  End: (_, count) => count - 1,
}

/**
 * A radio group with one tab stop: the selected usable row, or the first usable one when none is
 * selected, has tabIndex 0 and the others -1. The arrow keys move among the usable rows and choose
 * at once, without a further press.
 */
function Options({ options, onAction }: { options: OptionRow[]; onAction: Act }) {
  const usable = options.filter(({ disabled }) => !disabled)
  const stop = usable.find(({ selected }) => selected) ?? usable[0]

  /** The driving controls, which know the arrow keys too, don't hear of it. */
  function move(event: KeyboardEvent): void {
    const group = event.currentTarget as HTMLElement
    // The position found here also indexes `usable`, so both lists must leave out the same rows
    // and keep the same order; otherwise the focus and the action would part.
    const buttons = [...group.querySelectorAll<HTMLElement>('[role="radio"]:not([aria-disabled])')]
    const at = buttons.indexOf(document.activeElement as HTMLElement)
    // When none of these radios has the focus, indexOf gives -1 and the move starts from the
    // first. A key without an entry in KEYS gives undefined.
    const to = KEYS[event.key]?.(Math.max(0, at), buttons.length)
    // Other keys pass through untouched. The length is checked too, because with no choices the
    // modulo gives NaN and End gives -1, neither of which is undefined.
    if (to === undefined || !buttons.length) return
    event.preventDefault()
    event.stopPropagation()
    buttons[to].focus()
    onAction(usable[to].action)
  }

  return (
    <div class="energy-options" role="radiogroup" aria-label="补能选项" onKeyDown={move}>
      {options.map(option => (
        <Button
          key={option.id}
          role="radio"
          aria-checked={option.selected}
          tabIndex={option === stop ? 0 : -1}
          class={option.selected ? 'on' : ''}
          action={option.action}
          disabled={option.disabled}
          why={option.reason || '这个方案现在不能选'}
          onAction={onAction}
        >
          <b>
            {option.title}
            {option.selected && ' ✓'}
          </b>
          {option.detail && <span>{option.detail}</span>}
          <small>{option.disabled ? option.reason : option.minutes}</small>
        </Button>
      ))}
    </div>
  )
}

/**
 * Draws nothing without progress, which the type allows. `percent` is the level in the vehicle,
 * not the share of the session that is over: a filling from 20 to 100 starts the bar at 20.
 */
function Filling({ model }: { model: EnergySheetModel }) {
  const { kind, progress, toPercent } = model
  if (!progress) return null
  const { percent, paid, minutes } = progress
  return (
    <>
      <div class="energy-pump">
        <Pump vehicle={model.vehicleIcon} />
        <EnergyKindIcon kind={kind} />
      </div>
      <div
        class="energy-level"
        role="progressbar"
        aria-label={kind === 'ev' ? '当前电量' : '当前油量'}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={percent}
      >
        <Meter percent={percent} target={toPercent} />
        <b>{percent}%</b>
      </div>
      <p>
        {paid} · {minutes}
      </p>
    </>
  )
}

/** The vehicle at the pump, and what flows through the hose. */
const Pump = ({ vehicle }: { vehicle: Sprite | null }) => (
  <svg viewBox="0 0 200 72" aria-hidden="true">
    <ellipse class="shadow" cx="100" cy="65" rx="92" ry="5" />
    {vehicle && (
      <svg x="20" y="6" width="138" height="66" aria-hidden="true">
        <AtlasImage sprite={vehicle} />
      </svg>
    )}
    <rect class="pump" x="160" y="14" width="24" height="51" rx="4" />
    <rect class="glass" x="164" y="19" width="16" height="11" rx="2" />
    <path class="hose" d="M160 26c-14 0-8 34-16 34s-4-13-9-15" />
    <path class="flow" d="M160 26c-14 0-8 34-16 34s-4-13-9-15" />
  </svg>
)
