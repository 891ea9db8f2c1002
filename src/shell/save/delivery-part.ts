// The delivery career's share of the save. When it turns out damaged in the middle of a game, the last written state
// takes its place, so that one career can't keep the others from being saved.
import type { Save } from '../../career/record'
import { isShift } from '../../delivery/shift'

interface Part {
  delivery: Save['career']['delivery'] | null
  installed: boolean | null
  shift: Save['shift']
}

export const deliveryPart = ({ career, shift }: Save): string =>
  JSON.stringify({
    delivery: career.delivery ?? null,
    installed: career.deliveryAppInstalled ?? null,
    shift: isShift(shift) ? shift : null,
  } satisfies Part)

/** Puts a remembered part back. Another career's running shift stays. */
export function restoreDeliveryPart(save: Save, remembered: string): void {
  const { delivery, installed, shift } = JSON.parse(remembered) as Part
  if (delivery === null) delete save.career.delivery
  else save.career.delivery = delivery
  if (installed === null) delete save.career.deliveryAppInstalled
  else save.career.deliveryAppInstalled = installed
  if (!save.shift || isShift(save.shift)) save.shift = shift
}
