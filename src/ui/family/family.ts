// The driver's family as the screens know it: its words, its week, and what it gave him for his dashboard.

import { isWishOwned } from '../../family/home/estate'
import { hh } from '../../family/households'
import { GOAL } from '../../family/settle'
import { DOG_LENGTH, dogChapter } from '../../family/stories/progress'
import { format } from '../../family/text'
import { type KeepsakeSlot, keepArt } from '../../family/wishes/keepsakes'
import { wishes } from '../../family/wishes/wishes'
import type { Game } from '../../shell/game'
import type { FamilyFacts } from '../home/models/garage'
import { createFamilyMessages, type FamilyMessages } from './messages'

/** 我的家, the screen. It is a package: `mainParts` knows it as "family". */
export interface FamilyHome {
  /** shows it in place of the home screen */
  open(): void
  isOpen(): boolean
  render(): void
  hide(): void
  /** for the console: what it shows now, and a press on it */
  project(): unknown
  act(action: string, payload?: unknown): unknown
}

/** It comes with the home. */
export interface FamilyGift {
  /** The present for a first note, paid once. @param app whose chat tells of it @param keys milestones that were shared */
  gift(app?: string, keys?: string[]): void
  /** books what came while a transaction was open */
  bookDeferredGift(): void
}

export interface Family extends FamilyMessages, Partial<FamilyHome & FamilyGift> {
  /** puts the words of this family into a text */
  fx(text: string): string
  /** its week and its wishes */
  facts(): FamilyFacts
  /** the picture of what it gave the driver for his dashboard, empty while it gave none */
  keepsake(id: KeepsakeSlot): string
}

export function createFamily(game: Game): Family {
  const family = () => game.data.career.fam
  const fx = (text: string): string => format(text, family())

  return {
    ...createFamilyMessages(game, Math.random),
    fx,

    facts() {
      const { picked, week, got, full, ...home } = family()
      return {
        picked,
        week,
        got,
        goal: GOAL,
        reached: full,
        goalText: fx(hh(home).goal),
        wishes: wishes(family()).map(({ id, name, price }) => ({
          name: fx(name),
          price,
          owned: isWishOwned(game.data.career, id),
        })),
      }
    },

    keepsake(id) {
      const home = family()
      const held = id === 'dog' ? dogChapter(home) === DOG_LENGTH : home.keeps[id] > 0
      return held ? keepArt(home, id) : ''
    },
  }
}
