/*
 * Mounts the settings and picks their form from the snapshot: the pause menu in a drive, else the
 * App of the home screen. Actions and volume changes go out through the options. The returned view
 * is the common mount with two updates added, each of which merges a few values into the snapshot
 * last shown and shows the result again.
 */
import type { PointY } from '../kit/gestures/drag-scroll'
import { createMount, type Mount, type MountOptions } from '../kit/mount'
import { GarageSettings } from './garage-settings'
import type { CloudEntry, SettingsModel, VolumeChange } from './models/settings-model'
import { PauseSettings } from './pause-settings'

/**
 * Without onVolume the changes of the volume are dropped. Only the home form gets pointY.
 */
export interface SettingsOptions extends MountOptions<SettingsModel> {
  onVolume?(change: VolumeChange): void
  pointY?: PointY
}

export interface SettingsView extends Mount<SettingsModel, SettingsOptions> {
  /** Comes with every change of the storage: only new values are drawn. What is left out stays. */
  updateSaveStatus(status: string, cloudSave?: boolean, cloudPending?: boolean, cloudEntry?: CloudEntry | null): void
  updateSoundVolumes(volumes: SettingsModel['soundVolumes']): void
}

const mount = createMount<SettingsModel, SettingsOptions>({
  keep: true,
  keepCallbacks: true,
  scope: () => 'settings',
  draw(snapshot, { options, act, live }) {
    // A change that arrives after the view is gone, or while a transaction holds the settings,
    // must not reach the owner.
    const onVolume = (change: VolumeChange) => {
      if (live() && !snapshot.transaction) options.onVolume?.(change)
    }
    const props = { snapshot, onAction: act, onVolume }
    return snapshot.inDrive ? <PauseSettings {...props} /> : <GarageSettings {...props} pointY={options.pointY} />
  },
})

export function mountSettings(host: HTMLElement, options: SettingsOptions): SettingsView {
  const view = mount(host, options)
  return Object.assign(view, {
    updateSaveStatus(saveStatus, cloudSave, cloudPending, cloudEntry) {
      const shown = view.snapshot()
      // With no snapshot there is nothing to merge into, so the update is dropped.
      if (!shown) return
      // An undefined argument keeps what is shown. For cloudEntry null is a value of its own and
      // clears the entry, so ?? can't be used on the argument.
      const next = {
        saveStatus,
        cloudSave: cloudSave ?? !!shown.cloudSave,
        cloudPending: cloudPending ?? !!shown.cloudPending,
        cloudEntry: cloudEntry === undefined ? (shown.cloudEntry ?? null) : cloudEntry,
      }
      // Missing flags become false and a missing entry null, as in next, so that undefined against
      // false is no change. The fields must stand in the same order in both, because their JSON
      // texts are compared.
      const before = {
        saveStatus: shown.saveStatus,
        cloudSave: !!shown.cloudSave,
        cloudPending: !!shown.cloudPending,
        cloudEntry: shown.cloudEntry ?? null,
      }
      if (JSON.stringify(next) !== JSON.stringify(before)) view.show({ ...shown, ...next })
    },
    // Draws at every call, without a comparison. The volumes are copied, so a later change to the
    // caller's object does not alter the snapshot.
    updateSoundVolumes(volumes) {
      const shown = view.snapshot()
      if (shown) view.show({ ...shown, soundVolumes: { ...volumes } })
    },
  } satisfies Partial<SettingsView>)
}
