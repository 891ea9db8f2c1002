/**
 * Draws the phone's icons, each a single path on a 24 by 24 grid that is looked up by name. Full
 * circles, as in time and sun, end .01 beside their start, because SVG leaves out an arc whose two
 * ends coincide.
 */
const ICONS = {
  bag: 'M5.5 8h13l1 12.5h-15zM8.7 10.5V7a3.3 3.3 0 0 1 6.6 0v3.5',
  book: 'M12 6.5C10 5 7 4.5 3.5 5v13.5c3.5-.5 6.5 0 8.5 1.5 2-1.5 5-2 8.5-1.5V5C17 4.5 14 5 12 6.5zM12 6.5V20',
  map: 'M3.5 6.5 9 4l6 2.5L20.5 4v13.5L15 20l-6-2.5L3.5 20zM9 4v13.5M15 6.5V20',
  flag: 'M6 21V4M6 5h12l-2.5 3.8L18 12.5H6',
  cross: 'M6.5 6.5l11 11M17.5 6.5l-11 11',
  message: 'M4 5.5h16v11h-9L6.5 20v-3.5H4zM8 9.5h8M8 12.7h5',
  call: 'M7.5 3.5 10 8.2 8 10.5a12 12 0 0 0 5.5 5.5l2.3-2 4.7 2.5-.7 3.2a1.7 1.7 0 0 1-1.8 1.3A16.5 16.5 0 0 1 3 6a1.7 1.7 0 0 1 1.3-1.8z',
  km: 'M4 18c2-8 4 2 7-4s4-8 9-8M17 3l3 3-3 3',
  time: 'M12 3.5a8.5 8.5 0 1 0 .01 0M12 7.5V12l3 2',
  sun: 'M12 8a4 4 0 1 0 .01 0M12 2.5v2M12 19.5v2M2.5 12h2M19.5 12h2M5.3 5.3l1.4 1.4M17.3 17.3l1.4 1.4M5.3 18.7l1.4-1.4M17.3 6.7l1.4-1.4',
  rain: 'M7 14.5a4 4 0 1 1 1-7.9 5 5 0 0 1 9.5 1.9 3 3 0 0 1-.5 6zM9 17.5l-1 3M13 17.5l-1 3M17 17.5l-1 3',
  snow: 'M12 3v18M4.2 7.5l15.6 9M19.8 7.5l-15.6 9M9.5 4.5 12 7l2.5-2.5M9.5 19.5 12 17l2.5 2.5',
  down: 'M7 10l5 5 5-5',
} as const

/**
 * Follows the table's keys: a new entry is usable at once, and a removed one fails type checking
 * wherever its name is still written.
 */
export type PhoneIconName = keyof typeof ICONS

/** Outlines in the colour of the text. */
export const PhoneIcon = ({ name }: { name: PhoneIconName }) => (
  <svg class="phone-icon" viewBox="0 0 24 24" aria-hidden="true">
    <path d={ICONS[name]} />
  </svg>
)
