import type { Sim } from '../sim/sim'
import type { Sound } from './sound'

/** Engine, tyres and a siren nearby, as the driver hears them now. */
export function soundDrive(sound: Sound, drive: Sim, running: boolean): void {
  const { p, car, shift } = drive
  sound.engine(Math.abs(p.v), p.thr, running, {
    roofOpen: !!shift.roofOpen,
    quiet: car.id === 'c7',
    profile: car.id,
    squeal: drive.tireSqueal(),
  })
  const siren = running ? drive.sirenAway() : null
  sound.siren(siren === null ? 0 : Math.max(0.08, 1 - siren / 260))
}

export function soundOff(sound: Sound): void {
  sound.engine(0, 0, false)
  sound.siren(0)
  sound.rain(0)
}
