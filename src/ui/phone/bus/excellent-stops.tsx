/*
 * Shows the challenge of excellent stops as a row of lights in a button, and celebrates a light
 * for a moment when it comes on. lightLook styles the steady state from the task, and usePulse
 * lays a short pulse over it, so the celebration ends without touching progress.
 */
import './excellent-stops.css'
import { useEffect, useRef, useState } from 'preact/hooks'
import { Choice } from '../choice'
import type { OnePassTask } from '../models/bus-card'

/**
 * A state without an entry reads 等待进站; a finished challenge shows its own text before this is
 * looked up.
 */
const STATUS: Partial<Record<OnePassTask['state'], string>> = {
  ready: '本站优秀，关门后计入',
  missed: '本站未达优秀',
  adjust: '调整停靠',
  approach: '正在接近',
}

/** ms that a counted stop is celebrated, and the last one */
const COUNTED = 950
const COMPLETED = 1400

/** The number of a light that has just come on, and whether it was the last. */
interface Pulse {
  light: number
  isLast: boolean
}
const CALM: Pulse = { light: 0, isLast: false }

function usePulse({ runId, progress, target, done }: OnePassTask): Pulse {
  const before = useRef({ runId, progress })
  const [pulse, setPulse] = useState(CALM)
  useEffect(() => {
    // The ref holds the values of the effect before, so a task that mounts at 2 of 3 shows no gain
    // and stays calm. It is updated ahead of the early return, or the next gain would be measured
    // against an old run.
    const { runId: sameRun, progress: last } = before.current
    before.current = { runId, progress }
    if (runId !== sameRun || progress <= last) {
      setPulse(CALM)
      return
    }
    const isLast = done && progress >= target
    setPulse({ light: progress, isLast })
    // The cleanup drops this timer when progress moves on, so an earlier pulse can't cut the next
    // one short.
    const timer = setTimeout(() => setPulse(CALM), isLast ? COMPLETED : COUNTED)
    return () => clearTimeout(timer)
  }, [runId, progress])
  return pulse
}

/** A light for each excellent stop of the challenge; a press explains it. */
export function BusOnePass({ task }: { task: OnePassTask }) {
  const { progress, target, done, state } = task
  const { light, isLast } = usePulse(task)
  const status = done ? '三站完成' : (STATUS[state] ?? '等待进站')
  return (
    <Choice
      class={`bd-one-pass ${light ? 'success' : ''} ${isLast ? 'completed' : ''}`}
      action="bus:one-pass-info"
      label={`查看优秀停靠说明，已完成 ${progress}/${target}，${status}`}
      data-state={state}
      data-progress={progress}
      data-target={target}
    >
      <span class="bd-name">
        优秀停靠 <i aria-hidden="true">ⓘ</i>
      </span>
      <span class="bd-lights">
        {Array.from({ length: target }, (_, i) => i + 1).map(n => (
          <i key={n} data-light={n} class={`${lightLook(n, task)} ${n === light ? 'pulse' : ''}`}>
            {n <= progress ? '✓' : n === progress + 1 && state === 'missed' ? '×' : ''}
          </i>
        ))}
      </span>
      <span class="bd-feedback" role="status">
        {light ? (isLast ? '3/3 完成' : '+1') : ''}
      </span>
    </Choice>
  )
}

/**
 * With progress 1, light 1 is lit, light 2 takes its look from the state and light 3 stays plain.
 */
function lightLook(n: number, { progress, state }: OnePassTask): string {
  if (n <= progress) return 'lit'
  if (n > progress + 1) return ''
  if (state === 'missed') return 'missed'
  if (state === 'ready') return 'current ready'
  return state === 'approach' || state === 'adjust' ? 'current' : ''
}
