import { VOLUME_KEYS, type VolumeKey, type Volumes } from './sound'

const DEFAULT = 100
const DEFAULT_MUSIC = 50

/** A full record of volumes from whatever was stored: whole per cent, the default where there is no number. */
export function normalizeVolumes(stored?: unknown): Volumes {
  const levels = (stored ?? {}) as Record<string, unknown>
  const level = (key: VolumeKey): number => {
    const value = levels[key]
    if (typeof value !== 'number' || !Number.isFinite(value)) return key === 'music' ? DEFAULT_MUSIC : DEFAULT
    return Math.round(Math.min(100, Math.max(0, value)))
  }
  return Object.fromEntries(VOLUME_KEYS.map(key => [key, level(key)])) as Volumes
}
