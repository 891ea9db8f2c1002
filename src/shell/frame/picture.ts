/*
 * Sets the renderer's mirror, bolt and weather fields anew on each call, so that nothing of an
 * ended drive lingers in them.
 */
import type { Windscreen } from '../../cabin/glass'
import { hasBlindRear } from '../../cabin/mirrors'
import { driven } from '../../ui/cockpit/drive-commands'
import { cockpitLayout as layout } from '../../ui/cockpit/layout-record'
import type { Game } from '../game'

/** Tells the renderer what mirrors and weather the player sees now. */
export function setUpPicture(game: Game, glass: Windscreen): void {
  const { data, mode, paused, renderer } = game
  const drive = mode === 'drive' ? driven(game) : null
  const camera = drive?.mirrorState() === 'on'
  renderer.mirror = drive ? layout.glass : null
  renderer.sideMirrors = drive && layout.sm.on ? layout.sm.glass : null
  renderer.mirrorCamera = camera
  // Outside a drive this is true; in one, a car with a blind rear has it only while the mirror
  // camera is on.
  renderer.mirrorOn = camera || !drive || !hasBlindRear(drive.car)
  renderer.mirrorHold = !!drive && paused
  renderer.bolt = drive && !paused ? glass.boltNow() : null
  renderer.weatherFx = data.career.rainFx !== false
}
