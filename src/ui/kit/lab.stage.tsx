// Puts the mounts and the question within reach of the page tests.
import { render } from 'preact'
import type { Act } from './actions'
import { Button } from './button'
import { VehicleAssist } from './garage/vehicle-assist'
import { AppSheetFrame } from './modals/app-sheet'
import { confirm } from './modals/confirm'
import { createModalMount } from './mount'
import { explainRefusedButtons } from './refused-buttons'
import { createSheetMount } from './sheet'

interface LabSnapshot {
  /**
   * A press on an action not listed here stops in the modal mount and is reported as
   * 'not-allowed': with ['go'], 'go' reaches onAction and 'secret' does not.
   */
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

interface DialogSnapshot {
  actions: string[]
  saving: boolean
}

/**
 * While saving is true nothing closes the sheet, and the first focus falls on the panel because
 * #save is disabled. A later snapshot with saving false moves it to #save, unless another element
 * has taken the focus by then.
 */
function LabDialog({ snapshot: { saving }, onAction }: { snapshot: DialogSnapshot; onAction: Act }) {
  return (
    <AppSheetFrame
      app="settings"
      title="设置"
      dialog
      initialFocus="#save"
      disabled={saving}
      onClose={() => onAction('close')}
    >
      <Button id="save" action="save" disabled={saving} onAction={onAction}>
        保存
      </Button>
      <Button id="buy" action="buy" disabled why="还差 ¥30" onAction={onAction}>
        买
      </Button>
    </AppSheetFrame>
  )
}

export default (host: HTMLElement) => {
  // confirm looks #app up by id and answers false without it. The siblings start with
  // aria-hidden="false" and inert, so restoring them differs from clearing both attributes.
  render(
    <div id="app">
      <section id="screen" />
      <input id="before" />
      <p id="shown" aria-hidden="false" />
      <p id="off" inert />
    </div>,
    host,
  )
  // Matches the outer div of LabScreen, whose 900px filler overflows its 200px height.
  const scrollSelectors = ['.hs-body']
  const lab = {
    confirm,
    explainRefusedButtons,
    sheet: createSheetMount(LabScreen, { scrollSelectors }),
    keptSheet: createSheetMount(LabScreen, { scrollSelectors, preserveState: true }),
    modal: (section: HTMLElement, options: { onAction(action: string): void }) =>
      createModalMount(section, LabScreen, options.onAction),
    // Shares one register with modal: on a host that still has a mount from either, that mount
    // comes back and the component and handler given here are ignored.
    dialog: (section: HTMLElement, onAction: (action: string) => void) =>
      createModalMount(section, LabDialog, onAction),
  }
  Object.assign(globalThis, { VQ: lab })
}
