// The player chooses who waits for him at home, and may begin anew.
import { post } from './chat/chat'
import { BUS_HELLO } from './chat/chat-lines'
import { HH, isHousehold } from './households'
import type { FamilyRecord } from './record'
import { petName } from './text'

export function setHH(family: FamilyRecord, id: string): void {
  if (isHousehold(id)) family.hh = id
}

/** @param pet the dog's name as the player wrote it */
export function pick(family: FamilyRecord, id: string, app?: string, pet?: string): void {
  if (!isHousehold(id)) return
  if (id === 'pup') family.pet = petName(pet)
  else delete family.pet
  setHH(family, id)
  family.picked = true
  post(family, app === 'bus' ? BUS_HELLO[id] : HH[id].hi, app)
}

/** The family forgets its story. Its week goes on, and nobody is greeted twice for one festival. */
export function reborn(family: FamilyRecord): void {
  Object.assign(family, {
    picked: false,
    wishes: {},
    keeps: { draw: 0, photo: 0, shell: 0 },
    log: [],
    busLog: [],
    freightLog: [],
    deliveryLog: [],
    chatSeq: 0,
    seen: [],
    storyReplies: [],
    pendingCar: null,
  } satisfies Partial<FamilyRecord>)
  for (const field of ['dogStory', 'dadStory', 'stories', 'big', 'pet'] as const) delete family[field]
}
