// Texts are written once for every family and stored with their markers: a father who becomes a mother, or a dog with
// another name, changes old messages, too.
import { lookUp } from '../core/plain-data'
import { HH_ORDER, type HouseholdId, hh, PPL, type Who } from './households'
import type { FamilyRecord } from './record'

/** What decides the words of a text. */
export type Names = Pick<FamilyRecord, 'who' | 'hh' | 'pet'>

export const PET_DEFAULT = '团团'
export const PET_MAX = 4

const WHO: Readonly<Record<Who, Readonly<Record<string, string>>>> = {
  ba: { ba: '爸爸', ba0: '爸', sp: '老婆', spk: '妈妈', shu: '叔叔', ye: '爷爷', nai: '奶奶' },
  ma: { ba: '妈妈', ba0: '妈', sp: '老公', spk: '爸爸', shu: '阿姨', ye: '外公', nai: '外婆' },
}

/** `{hh:…|…}` holds a text for each household: the first one where it has none, and nothing where that text is empty. */
function forHousehold(choice: string, household: HouseholdId): string {
  const texts = choice.split('|')
  return texts[HH_ORDER.indexOf(household)] ?? texts[0]
}

/** The text in the words of this family. Braces that mean nothing stay. */
export function format(text: unknown, { who, hh: household, pet }: Names): string {
  const words = WHO[who] ?? WHO.ba
  return String(text)
    .replace(/\{hh:([^}]*)\}/g, (_, choice: string) => forHousehold(choice, household))
    .replace(/\{(ba0|ba|spk|sp|shu|ye|nai)\}/g, (_, word: string) => words[word])
    .replace(/\{pup\}/g, () => pet || PET_DEFAULT)
}

/** A name that is safe in markers, in messages and in drawings. */
export function petName(raw?: unknown): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what it removes
  const clean = String(raw ?? '').replace(/[\s{}|<>&"'\\`\u0000-\u001f\u007f]/g, '')
  return [...clean].slice(0, PET_MAX).join('') || PET_DEFAULT
}

/** How a speaker appears in the chat. */
function person(id: string, names: Names): { av: string; name: string } {
  const { av, name } = lookUp(PPL, id) ?? PPL.mom
  return { av: [...format(av, names)][0], name: format(name, names) }
}

/** A line of the chat as it is shown, wherever that is. */
export interface SpokenLine {
  who: string
  avatar: string
  name: string
  text: string
}

export function spoken(who: string, text: string, names: Names): SpokenLine {
  const { av: avatar, name } = person(who, names)
  return { who, avatar, name, text: format(text, names) }
}

/** What a good shift pays for at home. */
export const treat = (names: Names): string => format(hh(names).treat, names)
