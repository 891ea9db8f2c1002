/*
 * Draws a rider's action as a 24 by 24 outline that takes its stroke from the surrounding text
 * colour. The name picks a path from a fixed table, and a name without an entry gets the door, so
 * the picture is never empty. The svg is hidden from screen readers, so whatever holds it has to
 * carry the words.
 */
import { lookUp } from '../../../core/plain-data'

/**
 * Each path is stroked and never filled, so shapes have to read as lines; the tiny arcs ending in
 * .01 close a circle almost completely, because an arc back to its exact start draws nothing.
 */
const ICONS = {
  bell: 'M6 16.5V11a6 6 0 0 1 12 0v5.5M4 16.5h16M10 20a2.2 2.2 0 0 0 4 0M12 5V3.2',
  brake:
    'M17 5.8a8 8 0 1 0 2.7 4M12 9.2a2.8 2.8 0 1 0 .01 0M16.2 3.5l5 3.6-2.3 3.2-5-3.6zM7 12h.01M9 16.2h.01M14.5 16.8h.01',
  run: 'M14.8 5.2a1.6 1.6 0 1 0 .01 0M5 10.5 8.2 7.7l4.3 1-2.7 5 3.7 2.6-1.3 4.7M9.8 13.7 7.7 17.5H4M12.5 8.7l2.7 3.3H19',
  bike: 'M5.5 13a3.7 3.7 0 1 0 .01 0M18.5 13a3.7 3.7 0 1 0 .01 0M5.5 16.7l3.7-7h6.6l2.7 7M9.2 9.7l3.3 7h-7M12.5 16.7l3.3-7-1-3.2h2.7M7.7 7h3',
  walk: 'M13 3.2a1.7 1.7 0 1 0 .01 0M12.5 9.2 10.7 15l3.3 2.7 1 3.8M10.7 15l-1.2 3.2-2.5 3.3M12.5 9.2 8.7 11l-1.2 3M12.5 9.2l2 2.8 3 1.2',
  bag: 'M5.5 8h13l1 12.5h-15zM8.7 10.5V7a3.3 3.3 0 0 1 6.6 0v3.5',
  box: 'M12 3l8.5 4.3v9.4L12 21l-8.5-4.3V7.3zM3.5 7.3 12 11.7l8.5-4.4M12 11.7V21M7.7 5.2l8.5 4.3',
  door: 'M4.5 21V3.5h10V8M14.5 16v5h-10M11 12h9.5M17 8.5l3.5 3.5-3.5 3.5',
  lift: 'M4 3h16v18H4zM12 3v18M6.2 10.5 8 8.2l1.8 2.3M14.2 13.5l1.8 2.3 1.8-2.3',
  phone:
    'M7.5 3.5 10 8.2 8 10.5a12 12 0 0 0 5.5 5.5l2.3-2 4.7 2.5-.7 3.2a1.7 1.7 0 0 1-1.8 1.3A16.5 16.5 0 0 1 3 6a1.7 1.7 0 0 1 1.3-1.8z',
} as const

export type RiderIcon = keyof typeof ICONS

/** The rider's actions as outlines in the colour of the text. */
export const DeliveryActionIcon = ({ name }: { name?: RiderIcon | (string & {}) }) => (
  <svg
    class="rider-icon"
    viewBox="0 0 24 24"
    width="24"
    height="24"
    fill="none"
    stroke="currentColor"
    stroke-width="1.8"
    stroke-linecap="round"
    stroke-linejoin="round"
    aria-hidden="true"
  >
    <path d={lookUp(ICONS, name) ?? ICONS.door} />
  </svg>
)
