// How the map's shops are fitted out and lettered: the map decides it, the street draws it.

/** What a shop of a name looks like; a name that the map does not list looks like a corner shop. */
export interface ShopLook {
  /** keys into the storefronts, without "in-" and "board-" */
  in: string
  board: string
  /** sRGB, of the lettering */
  ink: string
  serif?: boolean
  /** the board glows at night */
  lit?: boolean
  /** second line, in English */
  en?: string
}

/** Old shop signs, and small English lettering. */
export type TextStyle = 'serif' | 'en'

/** A text that has a style in one place only stands there with this invisible character behind it. */
export const STYLED = '\u2060'

/** The key of a text in the lettering of shops. */
export const textKey = (text: string, styles: Record<string, TextStyle>): string =>
  text + STYLED in styles ? text + STYLED : text
