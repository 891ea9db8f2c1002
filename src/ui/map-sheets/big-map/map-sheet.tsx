/*
 * Shows the big map as a dialog, with the SVG drawing below a layer of buttons, and turns what the
 * player does into action strings for `onAction`. Everything drawn comes ready-made in the
 * snapshot, so a pan or zoom changes the picture when the owner passes in a new one. The sheet
 * measures its own area and reports it as a `size:` action, because the projection works in pixels
 * of that area. Its own state is limited to the layout flag and the gesture tracker, which outlive
 * the snapshots.
 */
import './map-sheet.css'
import { useRef, useState } from 'preact/hooks'
import type { Act } from '../../kit/actions'
import { elementPoint } from '../../kit/gestures/rotation'
import { ModalDialog } from '../../kit/modals/modal-dialog'
import { Phrase } from '../../kit/phrase'
import { CarMark, MapAreas, MapStreets, Pin } from '../../phone/mini-map'
import { useSize } from '../use-size'
import { createGestures } from './gestures'
import type { MapSheetSnapshot } from './project'

/** A screen on its side: so many times as wide as high, and lower than so many px */
const WIDE = { ratio: 1.25, below: 560 }

/**
 * `action` is both the string sent to `onAction` and the key looked up in `disabled`, so a new
 * button needs an entry there too. `as const` keeps the literal types that let the compiler check
 * this.
 */
const CONTROLS = [
  { action: 'in', label: '放大', icon: 'M12 5v14M5 12h14' },
  { action: 'out', label: '缩小', icon: 'M5 12h14' },
  {
    action: 'car',
    label: '回到车的位置',
    icon: 'M12 2v4M12 18v4M2 12h4M18 12h4M12 6a6 6 0 1 0 0 12 6 6 0 0 0 0-12zM12 11.6v.8',
  },
] as const

/**
 * SVG paints in document order: the casing has to come before the route that it frames, and the
 * car comes last to stay on top. The viewBox has the snapshot's pixel size, so one unit is one
 * pixel while area and snapshot agree. Until a new snapshot follows a resize, `slice` fills the
 * area and crops, where `meet` would leave empty strips.
 */
function Drawing({ map }: { map: MapSheetSnapshot }) {
  const { width, height, near, kind, route, job, pin, pin2 } = map
  // The text is the key, so it has to be unique within a list. The projection drops street names
  // that repeat.
  const texts = (look: string, labels: MapSheetSnapshot['labels']) =>
    labels.map(({ x, y, text }) => (
      <text key={text} class={look} x={x} y={y}>
        {text}
      </text>
    ))
  return (
    <svg
      class={`phone-map pm-real ms-svg ${near ? 'ms-near' : 'pm-all'} ms-${kind}`}
      viewBox={`0 0 ${width} ${height}`}
      preserveAspectRatio="xMidYMid slice"
      aria-hidden="true"
    >
      <rect class="pm-bg" width={width} height={height} />
      <MapAreas areas={map.areas} />
      <MapStreets look="pm-ste" streets={map.streets} />
      <MapStreets look="pm-st" streets={map.streets} />
      {job && <polyline class="pm-job" points={job} />}
      {route && <polyline class="pm-route-casing" points={route} />}
      {route && <polyline class="pm-route" points={route} />}
      <g>{texts('ms-name', map.names)}</g>
      <g>{texts('pm-label', map.labels)}</g>
      {pin2.shown && <Pin pin={pin2} look="dest" />}
      {pin.shown && <Pin pin={pin} look={pin.kind} />}
      <CarMark transform={`translate(${map.player}) rotate(${map.playerRot.toFixed(1)}) scale(1.8)`} />
    </svg>
  )
}

/** The surroundings, to be looked at in peace. */
export function MapSheet({ snapshot, onAction }: { snapshot: MapSheetSnapshot; onAction: Act }) {
  const { title, info, bar, zoomIn, zoomOut, follow } = snapshot
  const backdrop = useRef<HTMLDivElement>(null)
  const area = useRef<HTMLDivElement>(null)
  // Repeats in state what the size callback sets on the element by hand, so that the next render
  // writes the same class and doesn't undo it.
  const [wide, setWide] = useState(false)
  // The initialiser runs once, so pointers that are down survive a render. It also keeps the
  // `onAction` of the first render: a later one doesn't reach the gestures.
  const [gestures] = useState(() => createGestures(onAction, requestAnimationFrame.bind(window)))

  useSize([backdrop, area], () => {
    const { clientWidth, clientHeight } = backdrop.current!
    // 800 × 400 is wide, as 800 > 500 and 400 < 560. 1280 × 800 is not, for it is too high.
    const isWide = clientWidth > WIDE.ratio * clientHeight && clientHeight < WIDE.below
    setWide(isWide)
    // At once, so that the area is measured as it will be.
    backdrop.current!.classList.toggle('wide', isWide)
    const size = `size:${area.current!.clientWidth}:${area.current!.clientHeight}`
    // Sent after this callback has ended, since the receiver may render the sheet again straight
    // away.
    queueMicrotask(() => onAction(size))
  })

  const at = (event: MouseEvent) => elementPoint(event, area.current!)
  const lift = (event: PointerEvent) => gestures.up(event.pointerId)
  // The car button stays enabled while the map follows the car; `follow` just lights it.
  const disabled = { in: !zoomIn, out: !zoomOut, car: false }
  return (
    <ModalDialog
      class={`map-sheet ${wide ? 'wide' : ''}`}
      title={title}
      titleId="map-sheet-title"
      closeButton
      closeLabel="收起大地图，接着开"
      onClose={() => onAction('close')}
      element={backdrop}
    >
      <div class="ms-side">
        {info && (
          <p class="ms-info">
            <span class="ms-dest">{info.dest}</span>
            <b>{info.left}</b>
            <Phrase>{info.span}</Phrase>
            {info.next && <small>{info.next}</small>}
          </p>
        )}
        <p class="ms-hint">已暂停 · 双指缩放、拖动查看</p>
      </div>
      <div
        class="ms-map"
        ref={area}
        onPointerDown={event => {
          // With the capture a drag goes on when the finger leaves the area. The buttons stop
          // their own pointerdown from getting here, or the capture would take the press away from
          // them.
          area.current!.setPointerCapture(event.pointerId)
          gestures.down(event.pointerId, at(event))
        }}
        onPointerMove={event => gestures.move(event.pointerId, at(event))}
        onPointerUp={lift}
        onPointerCancel={lift}
        onWheel={event => {
          // Keeps the browser from scrolling or zooming the page with the same turn of the wheel.
          event.preventDefault()
          gestures.wheel(event.deltaY, at(event))
        }}
      >
        <Drawing map={snapshot} />
        <div class="ms-ctl" onPointerDown={event => event.stopPropagation()}>
          {CONTROLS.map(({ action, label, icon }) => (
            <button
              key={action}
              type="button"
              class={action === 'car' && follow ? 'on' : ''}
              data-act={action}
              aria-label={label}
              disabled={disabled[action]}
              onClick={() => onAction(action)}
            >
              <svg viewBox="0 0 24 24" aria-hidden="true">
                <path d={icon} />
              </svg>
            </button>
          ))}
        </div>
        <div class="ms-bar" aria-hidden="true">
          {bar.label}
          <i style={{ width: `${bar.width}px` }} />
        </div>
      </div>
    </ModalDialog>
  )
}
