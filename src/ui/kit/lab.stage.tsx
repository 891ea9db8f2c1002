// Puts the mounts and the question within reach of the page tests.
import { render } from 'preact'
import { type Act, reportAction } from './actions'
import { confirm } from './confirm'
import { createModalMount } from './mount'
import { createSheetMount } from './sheet'
import { VehicleAssist } from './vehicle-assist'

interface LabSnapshot {
  actions: string[]
  text: string
  assists: string[]
}

function LabScreen({ snapshot, onAction }: { snapshot: LabSnapshot; onAction: Act }) {
  return (
    <div class="hs-body" style="height: 200px; overflow: auto">
      {['go', 'secret'].map(action => (
        <button type="button" key={action} id={action} onClick={() => onAction(action)}>
          {action} {snapshot.text}
        </button>
      ))}
      {snapshot.assists.map(action => (
        <VehicleAssist
          key={action}
          rows={[{ action, name: action, note: '', label: '', bought: false, enabled: false }]}
          onAction={onAction}
        />
      ))}
      <div style="height: 900px" />
    </div>
  )
}

export default (host: HTMLElement) => {
  render(
    <div id="app">
      <section id="screen" />
      <input id="before" />
      <p id="shown" aria-hidden="false" />
      <p id="off" inert />
    </div>,
    host,
  )
  const scrollSelectors = ['.hs-body']
  const lab = {
    confirm,
    reportAction,
    sheet: createSheetMount(LabScreen, { scrollSelectors }),
    keptSheet: createSheetMount(LabScreen, { scrollSelectors, preserveState: true }),
    modal: (section: HTMLElement, options: { onAction(action: string): void }) =>
      createModalMount(section, LabScreen, options.onAction),
  }
  Object.assign(globalThis, { VQ: lab })
}
