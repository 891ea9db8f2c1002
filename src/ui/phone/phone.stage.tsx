/*
 * Sets out sample moments of the phone in a gallery, mounted through `mountPhone`, with the stop
 * panels drawn on their own beside them. An `Example` works out a layout for its moment, mounts a
 * phone in its own element, and feeds it the snapshot, then a message and a map. The layout record
 * is shared by the whole module, so it has to be set before the phone that reads its scale from it
 * is mounted. The default export shows the gallery, waits until the cards have measured
 * themselves, and only then runs the collected `followers`.
 */
import '../cockpit/overlay/controls.css'
import './phone.stage.css'
import { options } from 'preact'
import { useLayoutEffect, useRef } from 'preact/hooks'
import { testDrive } from '../../sim/test-drive.fixture'
import { arranged } from '../cockpit/geometry/arranged.fixture'
import { cockpitLayout, type PhoneLayout } from '../cockpit/layout-record'
import { cardWidth } from '../cockpit/phone/phone'
import { createPhoneScroll } from '../cockpit/phone/phone-scroll'
import type { PhoneNotification } from '../cockpit/phone/phone-view'
import { sizePhone } from '../cockpit/placing'
import { Frame, gallery } from '../gallery/gallery.fixture'
import { listenerScope } from '../kit/listeners'
import { BusPhoneCard } from './bus/bus-card'
import { BusStopPanel } from './bus/bus-stop-panel'
import { BusOnePass } from './bus/excellent-stops'
import { careerParts } from './career-parts'
import { accident, busAtStop, maps, message, otherMoments, taxiMoments } from './examples.fixture'
import { FreightPhoneCard } from './freight/freight-card'
import type { PhoneMapSnapshot } from './models/map-shapes'
import { projectPhoneMap } from './models/mini-map'
import type { PhoneSnapshot } from './models/snapshot'
import { mountPhone } from './mount'
import { addPhoneCards } from './phone-card'

// `CARDS` has no entry for these two kinds by itself, and `PhoneCard` draws nothing for a kind
// without one.
addPhoneCards({ bus: BusPhoneCard, freight: FreightPhoneCard })
// Filled in before any example is mounted, because the phone leaves out a stop panel or a one-pass
// task whose component is missing.
Object.assign(careerParts, { StopPanel: BusStopPanel, OnePass: BusOnePass })

/** What follows once the cards are on the screen, as in a drive. */
const followers: (() => void)[] = []

/**
 * One drive serves all examples; the maps that are not given ready-made are projected from it.
 */
const sim = testDrive(4)
sim.world.ensure(200)
sim.p.z = 60

/**
 * Spread in first, so a moment overrides whatever it names itself, `dark` included.
 */
const COMMON = {
  clock: '09:42',
  dark: false,
  onHighway: false,
  targetZ: 300,
  targetKind: 'dest',
} as const

/** `#844x390` shows the phone as a screen of that size does. */
const [W, H] = (/(\d+)x(\d+)/.exec(location.hash)?.slice(1) ?? [390, 844]).map(Number)

/**
 * Besides returning the phone's layout this writes it into the shared `cockpitLayout`, where
 * `mountPhone` looks up its scale. Each example overwrites the one before, so its draws belong
 * right after this call.
 */
function phoneFor(snapshot: PhoneSnapshot): PhoneLayout {
  const card = cardWidth(snapshot, snapshot.card.kind === 'freight')
  return Object.assign(cockpitLayout, arranged(W, H, { card })).ph
}

interface ExampleProps {
  moment: Partial<PhoneSnapshot>
  dark?: boolean
  note?: PhoneNotification
  map?: PhoneMapSnapshot
}

/** The phone as large as on a dashboard. */
function Example({ moment, dark = false, note, map: given }: ExampleProps) {
  const host = useRef<HTMLDivElement>(null)
  // A layout effect with no dependencies: the element is there, and the phone is mounted once for
  // each example.
  useLayoutEffect(() => {
    const snapshot = { ...COMMON, dark, ...moment } as PhoneSnapshot
    const size = phoneFor(snapshot)
    sizePhone(host.current!, size, W > H)
    // The margin makes up the difference between `w` by `h` and `vw` by `vh`: with `vw` 390 and
    // `w` 300 there are 90px to the right. Where the phone is the larger one the margin turns
    // negative.
    host.current!.style.margin = `0 ${size.vw - size.w}px ${size.vh - size.h}px 0`
    const view = mountPhone(host.current!, action => console.info(action))
    view.update(snapshot)
    const answers = { act: console.info, explain: console.info, contentScale: () => size.s * size.uiS }
    const scroll = createPhoneScroll(host.current!, view, answers)
    scroll.bind(listenerScope())
    scroll.phFit()
    scroll.reveal()
    // Kept for later, since an offer may still fold its map after this effect and so change its
    // height.
    followers.push(scroll.phFit)
    if (note) view.notify(note)
    // Already there, as mounting and updating both render at once. The map is measured only after
    // the update, which decides whether it is hidden.
    const map = host.current!.querySelector<HTMLElement>('#ph-map')!
    const { offsetWidth: width, offsetHeight: height } = map
    // A map given by the example wins. Otherwise one is projected only if the moment shows a map
    // at all.
    if (given) view.updateMap(given)
    else if (snapshot.mapShown) {
      // On the road there is always a way to drive along.
      const kind = snapshot.targetKind === 'dest' || snapshot.targetKind === 'pax' ? 'chase' : snapshot.targetKind
      const drawn = projectPhoneMap(sim, snapshot.targetZ, kind, { width, height })
      // `dest` and `pax` were both projected as `chase`, so the pin gets back the kind that the
      // snapshot names.
      view.updateMap({ ...drawn, pin: { ...drawn.pin, kind: snapshot.targetKind, label: '终' } })
    }
  }, [])
  return (
    <div class={W > H ? 'land' : ''}>
      <div class="drive-controls">
        <div id="phone" ref={host} />
      </div>
    </div>
  )
}

/**
 * The examples are spread into one object, so a name used twice would show only the later one. The
 * sample maps all share one moment, without its strip.
 */
const show = gallery({
  ...Object.fromEntries(
    Object.entries({ ...taxiMoments, ...otherMoments }).map(([name, moment]) => [name, <Example moment={moment} />]),
  ),
  ...Object.fromEntries(
    Object.entries(maps).map(([name, map]) => [
      name,
      <Example moment={{ ...taxiMoments['on the way'], nav: null }} map={map} />,
    ]),
  ),
  'a message of the family': <Example moment={taxiMoments['on the way']} note={message} />,
  'after an accident': <Example moment={{ ...taxiMoments['on the way'], verdict: accident }} />,
  'by night': <Example moment={taxiMoments['on the way']} dark />,
  'a bus at its stop': (
    <Frame>
      <BusStopPanel card={busAtStop} dark={false} income={{ id: 'a', profile: '', ticket: 'single', fareMinor: 25 }} />
    </Frame>
  ),
  'by night at a stop': (
    <Frame>
      <BusStopPanel card={{ ...busAtStop, review: '离站台远了些', dockingWarning: true }} dark />
    </Frame>
  ),
})

export default async (host: HTMLElement) => {
  // Cards that measure themselves do so at once, and not after a frame: what is looked at is complete.
  options.requestAnimationFrame = queueMicrotask
  show(host)
  // A timeout comes after all queued microtasks, and the line above has turned the effects into
  // such. By then an offer that lacks room has folded its map.
  await new Promise(measured => setTimeout(measured))
  // A chat that a finger holds shows its verdict for as long as it takes to look at all cards.
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) {
    host.querySelector('.verdict-feed')?.dispatchEvent(new PointerEvent('pointerdown'))
  }
  // Last, because the scroll bars must be fitted to the cards at their final height.
  for (const follow of followers) follow()
}
