import { clamp } from '../../../core/math'
import type { EnergyGaugeModel } from '../../../energy/screens/models/gauge'
import { type Elements, replay, writeAttribute, writeLook, writeText } from './elements'
import { EnergyGauge } from './energy-gauge'

/** Speed, limit, signal, indicators and energy: what stands on the dashboard. */
export function speedometer(elements: Elements) {
  const { get, text, look, mark } = elements
  const block = get('speedo')
  const limitSign = block.querySelector<HTMLElement>('.limit')!
  const [boostFill, boostLabel] = block.querySelectorAll<HTMLElement>('#spd-k i, #spd-k span')
  let gaugeDrawn = false

  function showLimit(limit: number | 'open'): void {
    if (limitSign.dataset.limit === String(limit)) return
    limitSign.dataset.limit = String(limit)
    const open = limit === 'open'
    limitSign.textContent = open ? '无限速' : String(limit)
    limitSign.className = open ? 'limit open' : limit >= 100 ? 'limit wide' : 'limit'
    limitSign.setAttribute('aria-label', open ? '无限速' : `限速 ${limit}`)
  }

  return {
    /** @param side below 0 left, above 0 right */
    setBlink(side: number): void {
      mark('speedo', 'bl-l', side < 0)
      mark('speedo', 'bl-r', side > 0)
      mark('speedo', 'bl-on', false)
    },

    setBlinkOn: (on: boolean): void => mark('speedo', 'bl-on', on),

    /** The bonus on top speed, in per cent of the car's own, and the largest there is. */
    setSpeedBoost(percent: number, full: number, active: boolean, rising: boolean): void {
      boostFill.style.width = `${clamp((percent / full) * 100, 0, 100)}%`
      const row = get('spd-k')
      writeLook(row, (percent > 0 ? '' : 'idle') + (active ? ' on' : ''))
      if (rising && !active) replay(row, 'up')
      writeText(boostLabel, `+${percent}%`)
    },

    /** @param over 1 above the limit, 2 above what is tolerated */
    setSpeed(kmh: number, limit: number | 'open', over: 0 | 1 | 2, reverse: boolean): void {
      text('spd', String(kmh))
      look('spd', `spd-num${['', ' warn', ' over'][over]}${reverse ? ' rev' : ''}`)
      showLimit(limit)
      const gear = get('gear')
      const display = reverse ? 'inline' : ''
      if (gear.style.display !== display) gear.style.display = display
      mark('speedo', 'rev', reverse)
    },

    /** @param factor on energy use, null while there is none worth telling */
    setSpeedDrain(factor: number | null, electric: boolean): void {
      look('drain-status', factor === null ? 'hidden' : '')
      if (factor !== null) text('drain-status', `${electric ? '电耗' : '油耗'} ×${factor.toFixed(1)}`)
    },

    /** @returns whether the speedometer became higher or lower, and the screen needs a new layout */
    setEnergy(model: EnergyGaugeModel | null): boolean {
      const shown = !!model?.visible
      const changed = block.classList.contains('has-energy') !== shown
      mark('speedo', 'has-energy', shown)
      if (shown || gaugeDrawn) elements.draw('energy-gauge', shown ? <EnergyGauge model={model} /> : null)
      gaugeDrawn = shown
      return changed
    },

    /** @param kmh at which the car cruises, 0 when it doesn't */
    setAssist(fitted: boolean, kmh: number, braking: boolean, recovering: boolean, ready: boolean): void {
      mark('cruise-controls', 'hidden', !fitted)
      const toggle = get('cruise-toggle')
      writeText(toggle, kmh ? `巡航 ${kmh}` : '定速')
      writeAttribute(toggle, 'aria-pressed', String(kmh > 0))
      writeAttribute(toggle, 'aria-label', kmh ? `取消巡航，设定时速 ${kmh} 公里` : '按当前车速开启定速巡航')
      for (const id of ['cruise-toggle', 'cruise-minus', 'cruise-plus']) {
        ;(get(id) as HTMLButtonElement).disabled = !ready
      }
      mark('cruise-minus', 'hidden', !kmh)
      mark('cruise-plus', 'hidden', !kmh)
      mark('speedo', 'has-assist-status', braking || recovering)
      mark('aeb-status', 'hidden', !braking)
      mark('regen-status', 'hidden', !recovering)
    },

    /** @param key see `signalKey` */
    setSignal(key: string, king: boolean): void {
      const seconds = Number.parseInt(key.slice(1), 10)
      look('sig', key ? key[0] + (key.includes('!') ? ' warn' : '') + (king ? ' king' : '') : 'hidden')
      text('sig-n', king ? '绿波' : seconds >= 0 ? String(seconds) : '')
    },
  }
}
