// The two screens that come and go with what the drive says of its energy.
import type { ComponentType } from 'preact'
import type { Act, Snapshot } from '../../ui/kit/actions'
import { createMount } from '../../ui/kit/mount'
import { EnergyRescue } from './rescue'
import { COMPACT, EnergySheet } from './sheet'

export interface EnergyMount<Model> {
  /** Null hides it. */
  update(model: Model | null): void
  hide(): void
  destroy(): void
}

interface View<Model> {
  model: Model
  initialCompact?: boolean
  onAction: Act
}

interface Options {
  onAction(action: string): void
}

/** The view keeps its own state as long as it is shown; actions that its model does not list go nowhere. */
function createEnergyMount<Model extends Snapshot>(
  View: ComponentType<View<Model>>,
  host: HTMLElement,
  options: Options,
): EnergyMount<Model> {
  const mount = createMount<Model>({
    keep: true,
    keepCallbacks: true,
    draw: (model, { act }) => <View model={model} initialCompact={host.clientWidth < COMPACT} onAction={act} />,
  })(host, options)
  const hide = (): void => {
    mount.hide()
    host.classList.add('hidden')
  }
  return {
    update(model) {
      if (!model) {
        if (mount.isOpen()) hide()
        return
      }
      host.classList.remove('hidden')
      mount.show(model)
    },
    hide,
    destroy() {
      hide()
      mount.destroy()
    },
  }
}

export const mountEnergySheet = (host: HTMLElement, options: Options) => createEnergyMount(EnergySheet, host, options)

export const mountEnergyRescue = (host: HTMLElement, options: Options) => createEnergyMount(EnergyRescue, host, options)
