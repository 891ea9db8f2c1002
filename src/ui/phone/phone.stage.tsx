import '../cockpit/controls.css'
import './phone.stage.css'
import { useLayoutEffect, useRef } from 'preact/hooks'
import { testDrive } from '../../sim/test-drive.fixture'
import type { PhoneNotification } from '../cockpit/phone-view'
import { Frame, gallery } from '../gallery/gallery'
import { BusStopPanel } from './bus-stop-panel'
import { accident, busAtStop, maps, message, otherMoments, taxiMoments } from './examples.fixture'
import type { PhoneMapSnapshot } from './models/map-shapes'
import { projectPhoneMap } from './models/mini-map'
import type { PhoneSnapshot } from './models/snapshot'
import { mountPhone } from './mount'

const sim = testDrive(4)
sim.world.ensure(200)
sim.p.z = 60

const COMMON = {
  clock: '09:42',
  dark: false,
  onHighway: false,
  targetZ: 300,
  targetKind: 'dest',
} as const

interface ExampleProps {
  moment: Partial<PhoneSnapshot>
  dark?: boolean
  /** the phone lies on its side */
  land?: boolean
  note?: PhoneNotification
  map?: PhoneMapSnapshot
}

/** The phone as large as on a dashboard. */
function Example({ moment, dark = false, land, note, map: given }: ExampleProps) {
  const host = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const snapshot = { ...COMMON, dark, ...moment } as PhoneSnapshot
    const view = mountPhone(host.current!, action => console.info(action))
    view.update(snapshot)
    if (note) view.notify(note)
    const map = host.current!.querySelector<HTMLElement>('#ph-map')!
    const { offsetWidth: width, offsetHeight: height } = map
    if (given) view.updateMap(given)
    else if (snapshot.mapShown) {
      // On the road there is always a way to drive along.
      const kind = snapshot.targetKind === 'dest' || snapshot.targetKind === 'pax' ? 'chase' : snapshot.targetKind
      const drawn = projectPhoneMap(sim, snapshot.targetZ, kind, { width, height })
      view.updateMap({ ...drawn, pin: { ...drawn.pin, kind: snapshot.targetKind, label: '终' } })
    }
  }, [])
  return (
    <div class={land ? 'land' : ''}>
      <div class="drive-controls">
        <div id="phone" class={land ? 'narrow tiny' : ''} ref={host} />
      </div>
    </div>
  )
}

export default gallery({
  ...Object.fromEntries(
    Object.entries({ ...taxiMoments, ...otherMoments }).map(([name, moment]) => [name, <Example moment={moment} />]),
  ),
  ...Object.fromEntries(
    Object.entries(taxiMoments).map(([name, moment]) => [`${name}, across`, <Example moment={moment} land />]),
  ),
  ...Object.fromEntries(
    Object.entries(maps).map(([name, map]) => [
      name,
      <Example moment={{ ...taxiMoments['on the way'], nav: null }} map={map} />,
    ]),
  ),
  'a message of the family': <Example moment={taxiMoments['on the way']!} note={message} />,
  'after an accident': <Example moment={{ ...taxiMoments['on the way'], verdict: accident }} />,
  'after an accident, on its side': <Example land moment={{ ...taxiMoments['on the way'], verdict: accident }} />,
  'by night': <Example moment={taxiMoments['on the way']!} dark />,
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
