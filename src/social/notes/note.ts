// A note before it is drawn and posted: all its words are final.
import type { ShareApp } from '../names'
import { LONGEST } from '../posting'
import type { TurfStats } from '../road-collection'
import type { RoutePresentation } from './career-stats'

export type Cell = readonly [label: string, value: string]

/** What stands on a card. A layout passes over what it has no place for. */
export interface PosterModel {
  app: ShareApp
  /** in two lines after its first comma */
  heading: string
  /** in its place, where it lies over the photo */
  coverHeading?: string
  subtitle: string
  /** of the photo */
  caption?: string
  tag?: string
  /** the last line */
  note?: string
  /** the large figure: what it is, its text, its size in px, and whether it is a loss */
  label: string
  value: string
  valueSize?: number
  negative?: boolean
  stats: readonly Cell[]
  /** of a ticket */
  rows?: readonly Cell[]
  stamp?: string
  /** of a king run: its cities in order, and what it paid on top */
  king?: { cities: string[]; award: string }
  mortgageRemainingTerms: number
  /** whose stop the photo shows */
  busRoute?: RoutePresentation
}

/** A rider's cards are postcards, whichever of the first two they are. */
export type Card = { layout: 'cover' | 'ticket'; model: PosterModel } | { layout: 'roads'; model: TurfStats }

export interface Note {
  title: string
  text: string
  card: Card
}

/** The lines of a text; those that don't hold are left out. */
export const lines = (...all: (string | false | null | undefined)[]): string => all.filter(Boolean).join('\n')

/** A title that ends in an amount has all of it or none: a cut one would be another sum. */
export const withAmount = (title: string, amount: string): string =>
  (title + amount).length > LONGEST.title ? title : title + amount

/** A damaged figure shows as 0. */
export const num = (value: number | undefined): number => (Number.isFinite(value) ? value! : 0)

export const km = (value: number): string => `${num(value).toFixed(1)} km`
