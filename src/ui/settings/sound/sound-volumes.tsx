/*
 * Draws the volume sliders in groups and reports each change of a level. On an upright page the
 * browser moves the sliders, and their input and change events go to set. On a turned page press,
 * move and lift follow one finger through the shared drag ref and work out the level themselves.
 * Both ways report steps with commit false and the end with commit true. New levels from outside
 * replace what is shown.
 */
import './sound-volumes.css'
import { useEffect, useRef, useState } from 'preact/hooks'
import type { Volumes } from '../../../cabin/sound'
import { clamp } from '../../../core/math'
import { releasePointer, tryCapturePointer } from '../../kit/gestures/pointer'
import { appRotation, type ClientPoint } from '../../kit/gestures/rotation'
import type { VolumeChange } from '../models/settings-model'

type Channel = keyof Volumes

const GROUPS: { title: string; channels: { key: Channel; label: string; description: string }[] }[] = [
  {
    title: '音乐与提示',
    channels: [
      { key: 'music', label: '音乐', description: '背景音乐' },
      { key: 'effects', label: '提示音', description: '提示与其他音效' },
      { key: 'voice', label: '语音播报', description: '公交报站与导航语音' },
    ],
  },
  {
    title: '车辆声音',
    channels: [
      { key: 'engine', label: '发动机', description: '发动机与电机' },
      { key: 'horn', label: '喇叭', description: '汽车与电动车喇叭' },
      { key: 'road', label: '胎噪风声', description: '胎噪与风声' },
    ],
  },
  {
    title: '道路环境',
    channels: [
      { key: 'siren', label: '救护车', description: '救护车' },
      { key: 'weather', label: '天气', description: '雨声与雷声' },
    ],
  },
]

interface Props {
  levels: Volumes
  land: boolean
  disabled?: boolean
  soundOn?: boolean
  musicOn?: boolean
  onVolume(change: VolumeChange): void
}

/** Level under a finger. A page that is turned by a quarter turn shows its sliders upright on the screen. */
function levelAt({ clientY }: ClientPoint, slider: Element, rotation: number): number {
  const { top, height } = slider.getBoundingClientRect()
  // A finger beyond either end of the slider counts as being at that end, so the level stays
  // within 0 to 100.
  const fraction = clamp((clientY - top) / height, 0, 1)
  // With top 100 and height 200, a finger at 150 gives the fraction 0.25: level 25 when the
  // rotation is positive, where the slider grows downwards, else 75.
  return Math.round(100 * (rotation > 0 ? fraction : 1 - fraction))
}

export function SoundVolumes({ levels, land, disabled = false, soundOn = true, musicOn = true, onVolume }: Props) {
  const [shown, setShown] = useState(levels)
  const [given, setGiven] = useState(levels)
  // A new object from outside wins over the levels shown, at once while rendering. Between such
  // objects, shown runs ahead so that the slider follows the finger.
  if (given !== levels) {
    setGiven(levels)
    setShown(levels)
  }
  const root = useRef<HTMLDivElement>(null)
  /** The browser can't move a slider on a turned page: the finger that does it here. */
  const drag = useRef<{ slider: HTMLInputElement; pointerId: number; key: Channel; value: number } | null>(null)

  // Updates from the previous state, so quick changes to different channels don't overwrite each
  // other.
  function set(key: Channel, value: number, commit: boolean): void {
    setShown(now => ({ ...now, [key]: value }))
    onVolume({ key, value, commit })
  }

  function press(event: PointerEvent & { currentTarget: HTMLInputElement }, key: Channel): void {
    const { currentTarget: slider, pointerId, pointerType } = event
    const { rotation } = appRotation()
    // Mouse, pen and a page that is not turned are left to the browser. A second finger is ignored
    // while the first one drags.
    if (pointerType !== 'touch' || Math.abs(rotation) < 0.5 || drag.current || disabled) return
    event.preventDefault()
    slider.focus()
    // With the pointer captured, moves still arrive here after the finger has left the narrow
    // slider.
    tryCapturePointer(slider, pointerId)
    const value = levelAt(event, slider, rotation)
    drag.current = { slider, pointerId, key, value }
    set(key, value, false)
  }

  function move(event: PointerEvent): void {
    const finger = drag.current
    // Without a drag the left side is undefined, which equals no pointer id, so this one check
    // covers both no drag and another finger.
    if (finger?.pointerId !== event.pointerId) return
    finger.value = levelAt(event, finger.slider, appRotation().rotation)
    set(finger.key, finger.value, false)
  }

  function lift(event: PointerEvent): void {
    const finger = drag.current
    if (finger?.pointerId !== event.pointerId) return
    // Cleared before the release, because losing the capture calls lift again. That second call
    // then finds no drag and commits nothing twice.
    drag.current = null
    releasePointer(finger.slider, finger.pointerId)
    set(finger.key, finger.value, true)
  }

  // Added by hand because it must not be passive: a passive listener can't prevent the browser's
  // own touch handling. The pointerdown comes before the touchstart, so drag is already set when
  // hold runs. An unmount during a drag gives the pointer back without a commit.
  useEffect(() => {
    const list = root.current!
    const hold = (event: TouchEvent): void => {
      if (drag.current) event.preventDefault()
    }
    list.addEventListener('touchstart', hold, { passive: false })
    return () => {
      list.removeEventListener('touchstart', hold)
      if (drag.current) releasePointer(drag.current.slider, drag.current.pointerId)
    }
  }, [])

  return (
    <div ref={root} class={`sound-volumes ${land ? 'wide' : ''}`}>
      {GROUPS.map(({ title, channels }) => (
        <section key={title}>
          <h3>{title}</h3>
          {channels.map(({ key, label, description }) => {
            const level = shown[key]
            const text = level ? `${level}%` : '静音'
            // The music channel depends on its own switch, and the other channels on the one for
            // sound. A channel that is off is only marked and can still be set.
            const heard = key === 'music' ? musicOn : soundOn
            return (
              <label key={key} class={heard ? '' : 'off'}>
                <span>{label}</span>
                <input
                  type="range"
                  min={0}
                  max={100}
                  step={1}
                  value={level}
                  disabled={disabled}
                  aria-label={description}
                  aria-valuetext={text}
                  style={{ '--level': `${level}%` }}
                  onInput={event => set(key, event.currentTarget.valueAsNumber, false)}
                  onChange={event => set(key, event.currentTarget.valueAsNumber, true)}
                  onPointerDown={event => press(event, key)}
                  onPointerMove={move}
                  onPointerUp={lift}
                  onPointerCancel={lift}
                  onLostPointerCapture={lift}
                />
                <b class={level ? '' : 'mute'}>{text}</b>
              </label>
            )
          })}
        </section>
      ))}
    </div>
  )
}
