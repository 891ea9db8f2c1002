/*
 * Merges the passengers' texts into the tables that the game reads from. Shared objects and arrays
 * are filled in place, so modules that imported them earlier see the texts too.
 */
import { COMMENTS } from '../../fare/comments'
import type { Line } from '../../talk/line-picker'
import { L } from '../../talk/lines'
import { CHATS } from '../../talk/quiz-questions'
import { VEHICLE_CHAT } from '../car-talk'
import { STAR_GREET } from '../talk'
import { CAR_LINES } from './cars'
import { KIND_LINES } from './kinds'
import { BILL_COMMENTS, MOMENT_LINES, STAR_LINES } from './moments'
import { QUESTIONS } from './questions'
import { installRegulars } from './regulars/install'

/**
 * Builds a new array instead of pushing, and leaves a key untouched when there is nothing to add.
 */
function add(key: string, lines: readonly Line[] = []): void {
  if (lines.length) L[key] = [...(L[key] ?? []), ...lines]
}

/** Joins these texts to those that the game starts with, all at once. A second copy of the package adds nothing. */
export function installTexts(): void {
  // The filled star greetings double as the mark that the texts are in, so STAR_LINES must not be
  // empty.
  if (STAR_GREET.length) return
  STAR_GREET.push(...STAR_LINES)
  for (const [kind, { own, rush, ...occasions }] of Object.entries(KIND_LINES)) {
    add(kind === 'normal' ? 'chat' : kind, own)
    add(`rushMorning_${kind}`, rush?.morning)
    add(`rushEvening_${kind}`, rush?.evening)
    // Kind and occasion are simply joined: elder with Greet gives elderGreet.
    for (const [occasion, lines] of Object.entries(occasions)) add(kind + occasion, lines)
  }
  for (const [moment, lines] of Object.entries(MOMENT_LINES)) add(moment, lines)
  for (const [stars, lines] of Object.entries(BILL_COMMENTS)) COMMENTS[+stars] = [...COMMENTS[+stars], ...lines]
  Object.assign(VEHICLE_CHAT, CAR_LINES)
  CHATS.push(...QUESTIONS)
  installRegulars()
}
