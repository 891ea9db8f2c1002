// Everything that is written onto the driving screen after it was drawn.

import { render } from 'preact'
import { PhoneToggleButton } from '../../kit/gestures/handles'
import type { BusDoor } from '../../phone/models/bus-card'
import { DriveControls } from './controls'
import { createElements, replay, writeAttribute, writeText } from './elements'
import { kingMeter } from './king-meter'
import { speedometer } from './speedometer'
import { StalkArt } from './stalk-art'
import { statusLine } from './status-line'

/** @param kingNeed points that the top mode takes */
export function mountControls(host: HTMLElement, kingNeed: number) {
  render(<DriveControls kingNeed={kingNeed} />, host)
  const phoneSlot = host.querySelector('.phone-slot')!
  // It starts hidden; whoever shows it writes to the element, which a redraw with the same class leaves alone.
  const drawPhoneButton = (collapsed: boolean): void =>
    render(<PhoneToggleButton id="btn-phone" class="hidden" collapsed={collapsed} />, phoneSlot)
  drawPhoneButton(false)
  const elements = createElements(host)
  const { get, text, look, mark } = elements
  const lampButton = get('lamps').querySelector('button')!

  const readOuts = {
    ...speedometer(elements),
    ...kingMeter(elements),
    ...statusLine(elements),

    controlClass: mark,

    setPhoneCollapsed: drawPhoneButton,

    /** @param message in place of the standing help; empty brings that back */
    setAdjustmentHint(panel: string, message: string): void {
      const help = get(panel).querySelector<HTMLElement>('.adjust-help')!
      writeText(help, message || (help.dataset.help ?? ''))
      help.classList.toggle('is-hint', !!message)
    },

    setStalkWidth(width: number, right: boolean): void {
      const stalk = right
        ? ({ label: 'MIST', moves: ['点刮▲', '雨刮▼'] } as const)
        : ({ label: 'AUTO', moves: ['▲右', '▼左'] } as const)
      elements.draw(right ? 'wstk-arm' : 'stk-arm', <StalkArt width={width} right={right} {...stalk} />)
    },

    setStalkAngle(wiper: boolean, degrees: number): void {
      get(wiper ? 'wstk-arm' : 'stk-arm').style.transform = `rotate(${degrees.toFixed(2)}deg)`
    },

    setWheel(x: number, y: number, degrees: number): void {
      get('wheel').style.transform = `translate(${x}px,${y}px) rotate(${degrees}deg)`
    },

    /** @param first the player places his wheel for the first time */
    setWheelEdit(first: boolean): void {
      mark('wedit', 'first', first)
      writeText(get('wedit').querySelector('[data-act="wdone"]')!, first ? '好了，出车' : '完成')
    },

    setAdjustmentSize: (panel: string, size: string): void => text(`${panel}-s`, size),

    latchLamp: (): void => replay(lampButton, 'latch'),

    /** @param beam 0 off, 1 low, 2 high */
    setLamp(high: boolean, beam: 0 | 1 | 2, flashing: boolean): void {
      lampButton.classList.toggle('on', high)
      lampButton.classList.toggle('dip', high && beam < 2)
      lampButton.classList.toggle('fl', flashing && !high)
      mark('speedo', 'hl1', beam === 1)
      mark('speedo', 'hl2', beam === 2)
    },

    /** @param key the engaged gear, with " want-" and the wanted one, and " lock" while the lever is locked */
    setGear: (key: string, landscape: boolean): void => look('gearbox', `g-${key}${landscape ? ' v' : ''}`),

    /** The door switch of a bus: it pulses while it may be used. */
    setBusDoor({ label, phase, enabled, stateLabel, reason, open }: BusDoor): void {
      const button = get('busdoor')
      writeText(button.querySelector('span')!, label)
      writeAttribute(button, 'data-phase', phase)
      writeAttribute(button, 'aria-disabled', String(!enabled))
      writeAttribute(button, 'aria-pressed', String(open))
      writeAttribute(button, 'aria-label', `${stateLabel}，${enabled ? label : `不可操作，${reason}`}`)
      mark('busdoor', 'cue', enabled)
    },

    /** The driver presses the accelerator with an open door. */
    nudgeBusDoor: (): void => replay(get('busdoor'), 'nudge'),

    setGearLandscape: (on: boolean): void => mark('gearbox', 'v', on),
  }

  return {
    readOuts,
    unmount(): void {
      elements.clear()
      render(null, phoneSlot)
      render(null, host)
    },
  }
}
