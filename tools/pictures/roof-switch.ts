// The rocker switch of a convertible's soft top, 96 × 96, in the colours of the dark cabin.
import { disc, inside, line, lit, path, rect } from './brush'

export const roofSwitch = (): string => {
  const face = 'M22 12h52c6 0 10 4 10 10v52c0 6-4 10-10 10H22c-6 0-10-4-10-10V22c0-6 4-10 10-10z'
  const top = 'M33 41c6-9 14-13 25-12 6 .5 11 4.5 15.5 12z'
  return (
    rect(5, 6, 86, 86, 18, '#0c0a08', { opacity: 0.5 }) +
    rect(5, 4, 86, 86, 18, lit('#6b5f4c', '#1c1712')) +
    path(face, lit('#4a4236', '#221d16')) +
    // the upper half is pressed in, the lower one catches the light
    inside(face, path('M0 0h96v50c-30 6-66 6-96 0z', '#14100c', { opacity: 0.45 })) +
    line('M16 53c20 3.5 44 3.5 64 0', '#8f8068', 1.6, { opacity: 0.7 }) +
    path(top, lit('#f6dfae', '#c99f58')) +
    line('M46 31.5 43 41M60 31l3 10', '#7d6034', 1.8) +
    path(
      'M16 50c0-5 3-7 8-7.5L74 42c5 .5 8 3 8 7.5v2.5c0 1.5-.8 2.3-2.3 2.3H18.3C16.8 54.3 16 53.5 16 52z',
      lit('#fff4d8', '#d3ad69'),
    ) +
    disc(31, 54.5, 6, '#2a241b') +
    disc(67, 54.5, 6, '#2a241b') +
    disc(31, 54.5, 3.2, '#f6dfae') +
    disc(67, 54.5, 3.2, '#f6dfae') +
    line('M40 72l8-5.5 8 5.5', '#f6dfae', 3.4) +
    line('M22 7.5h34', '#fff', 1.6, { opacity: 0.35 })
  )
}
