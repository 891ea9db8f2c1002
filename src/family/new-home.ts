// The player chooses who waits for him at home, and may begin anew.
import { LOGS, post } from './chat/chat'
import { BUS_HELLO } from './chat/chat-lines'
import { HH, type HouseholdId, isHousehold, PPL } from './households'
import type { TaxiLines } from './messages/taxi-messages'
import type { ChatMessage, FamilyRecord, Speaker } from './record'
import { petName } from './text'

function setHH(family: FamilyRecord, id: string): void {
  if (isHousehold(id)) family.hh = id
}

/** Who lives in some homes only. The parents write to all of them. */
const ONLY_IN: readonly (readonly [Speaker, readonly HouseholdId[]])[] = [
  ['cat', ['solo']],
  ['sp', ['couple', 'kid']],
  ['duo', ['kid']],
  ['pup', ['pup']],
]

/** Nobody speaks in this line, or is spoken of, who lives elsewhere. */
const fits = ({ w, t }: ChatMessage, home: HouseholdId): boolean =>
  ONLY_IN.every(([who, homes]) => homes.includes(home) || (w !== who && !t.includes(PPL[who].name)))

function keepOnly(family: FamilyRecord, belongs: (message: ChatMessage) => boolean): void {
  for (const log of Object.values(LOGS)) {
    if (family[log]) family[log] = family[log].filter(belongs)
  }
}

/** Takes from the chat what he was told in his taxi and is untrue of this home, also where it names nobody. */
export function forgetOthers(family: FamilyRecord, lines: TaxiLines): void {
  const elsewhere = lines.filter(([, , , , , homes]) => homes && !homes.includes(family.hh)).map(([, , text]) => text)
  keepOnly(family, ({ t }) => !elsewhere.includes(t))
}

/** @param pet the dog's name as the player wrote it */
export function pick(family: FamilyRecord, id: string, app?: string, pet?: string): void {
  if (!isHousehold(id)) return
  if (id === 'pup') family.pet = petName(pet)
  else delete family.pet
  setHH(family, id)
  family.picked = true
  // Before the first choice the home with the cat writes, for want of another.
  keepOnly(family, message => fits(message, id))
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
