import { clamp } from '../core/math'

export const VOLUME_KEYS = ['siren', 'horn', 'weather', 'engine', 'road', 'effects', 'music', 'voice'] as const
export type VolumeKey = (typeof VOLUME_KEYS)[number]
/** Per cent of full level. */
export type Volumes = Record<VolumeKey, number>

const DEFAULT = 100
const DEFAULT_MUSIC = 50

/** A full record of volumes from whatever was stored: whole per cent, the default where there is no number. */
export function normalizeVolumes(stored?: unknown): Volumes {
  const levels = (stored ?? {}) as Record<string, unknown>
  const level = (key: VolumeKey): number => {
    const value = levels[key]
    if (typeof value !== 'number' || !Number.isFinite(value)) return key === 'music' ? DEFAULT_MUSIC : DEFAULT
    return Math.round(clamp(value, 0, 100))
  }
  return Object.fromEntries(VOLUME_KEYS.map(key => [key, level(key)])) as Volumes
}
