// What the save needs of road trips from the start.
import type { Save } from '../career/record'
import { saveVersion } from '../core/save-version'
import { inspect, recoverable } from './inspect'
import { isShift } from './record'

/** An older game would settle a trip as a taxi's shift. */
const SAVE_VERSION = 8

export function raiseSaveVersion(save: Save): void {
  if (isShift(save.shift)) saveVersion.raise(save, SAVE_VERSION)
}

export const tripRules = { inspect, recoverable, raiseSaveVersion }
