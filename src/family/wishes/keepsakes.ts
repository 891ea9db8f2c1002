// What the family gave the driver for his dashboard, drawn as vector pictures around photos and drawings.
import type { HouseholdId } from '../households'
import type { FamilyRecord } from '../record'
import { format, type Names } from '../text'
import { wish } from './wishes'

export type KeepsakeSlot = 'draw' | 'photo' | 'shell' | 'dog'

const INK = '#3b3a40'
const PAPER = '#fbf7ee'

type Box = readonly [x: number, y: number, width: number, height: number]

/** Older web views know pictures by the second link only. */
const picture = (href: string, [x, y, width, height]: Box): string =>
  `<image href="${href}" xlink:href="${href}" x="${x}" y="${y}" width="${width}" height="${height}" ` +
  'preserveAspectRatio="xMidYMid slice"/>'

const sheet = ([x, y, width, height]: Box, radius: number, look = `fill="${PAPER}"`): string =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" ${look}/>`

/** A strip of tape around a point, turned by some degrees. */
const tape = (x: number, y: number, angle: number): string =>
  sheet([x - 7, y - 2.5, 14, 5], 0.6, `fill="#e9dcae" opacity=".75" transform="rotate(${angle} ${x} ${y})"`)

const caption = (text: string, x: number, y: number, size: number, more = ''): string =>
  `<text x="${x}" y="${y}" font-size="${size}" font-weight="700" fill="${INK}" text-anchor="middle" ${more}>${text}</text>`

/** Written onto a drawing, and to be read on all its colours. */
const CRAYON = `paint-order="stroke" stroke="${PAPER}" stroke-width="1.8" stroke-linejoin="round"`

const drawing = (width: number, height: number, label: string, content: string, tilt = 0): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="0 0 ${width} ${height}" ` +
  `role="img" aria-label="${label}">` +
  `${tilt ? `<g transform="rotate(${tilt} ${width / 2} ${height / 2})">${content}</g>` : content}</svg>`

const keep = (file: string): string => `assets/keeps/${file}`

const PINNED: Box = [2, 3, 60, 43]

const polaroid = (file: string, name: string): string =>
  drawing(
    64,
    48,
    `${name}的拍立得`,
    sheet([15, 3, 34, 42], 1.2, `fill="${PAPER}" stroke="#d9d2c2" stroke-width=".6"`) +
      picture(keep(file), [18, 6, 28, 27]) +
      caption(`${name} ♥`, 32, 41, 5.6) +
      tape(32, 4.6, -4),
    -5,
  )

const framed = (file: string, label: string): string =>
  drawing(
    48,
    38,
    label,
    sheet([1, 1, 46, 36], 3, 'fill="#a9754a"') + sheet([2.6, 2.6, 42.8, 32.8], 2) + picture(keep(file), [4, 4, 40, 30]),
  )

const portrait = (home: string, { who }: Names): string => `${home}-${who === 'ma' ? 'female' : 'male'}.jpg`

type Art = (family: Names) => string

/** Every picture, in the words of a family. */
const art = {
  draw1(family) {
    const mine = format('我的{ba}', family)
    const words = caption(mine, 17, 13, 6.4, `transform="rotate(-6 17 13)" ${CRAYON}`)
    return drawing(64, 48, `朵朵画的${mine}`, picture(keep('draw1.jpg'), PINNED) + words + tape(32, 3.5, -3))
  },
  draw2(family) {
    const words = caption(format('{ba}开车最棒', family), 32, 42.5, 6, CRAYON)
    const tapes = tape(8, 6.5, -40) + tape(56, 6.5, 40)
    return drawing(64, 48, '朵朵画画班的新画', picture(keep('draw2.jpg'), PINNED) + words + tapes)
  },
  polaroid: () => polaroid('meiqiu.jpg', '煤球'),
  pupPolaroid: family => polaroid('puppy.jpg', format('{pup}', family)),
  note: () =>
    drawing(
      64,
      48,
      '开慢点，早点回家',
      picture(keep('note.png'), [11, 3, 42, 42]) + caption('开慢点', 32, 22, 7.4) + caption('早点回家', 32, 32.5, 7.4),
      4,
    ),
  brush: () => drawing(64, 48, '爸写的稳字', picture(keep('brush.png'), [17, 2, 30, 44]), -3),
  photoSolo: family => framed(portrait('solo', family), '和煤球的合照'),
  photoCouple: () => framed('couple.jpg', '情侣合照'),
  photoFolks: family => framed(portrait('folks', family), '和爸妈的合照'),
  photo: () => framed('family.jpg', '五人全家福'),
  photoPup: family => framed(portrait('pup', family), format('和{pup}的合照', family)),
  shell: () => drawing(28, 22, '海边的贝壳', picture(keep('shell.png'), [1, 1, 26, 20])),
} satisfies Record<string, Art>

interface Keepsakes {
  draw: Art
  drawName: string
  photo: Art
  photoName: string
}

const KEEPSAKES: Readonly<Record<HouseholdId, Keepsakes>> = {
  solo: { draw: art.polaroid, drawName: '煤球的拍立得', photo: art.photoSolo, photoName: '和煤球的合照' },
  couple: { draw: art.note, drawName: '{sp}贴的便利贴', photo: art.photoCouple, photoName: '情侣写真' },
  kid: { draw: art.draw1, drawName: '朵朵画的画', photo: art.photo, photoName: '全家福' },
  folks: { draw: art.brush, drawName: '爸写的「稳」字', photo: art.photoFolks, photoName: '全家福' },
  pup: { draw: art.pupPolaroid, drawName: '{pup}的拍立得', photo: art.photoPup, photoName: '和{pup}的合照' },
}

/** The daughter draws a second one in her painting class. */
const hasNewDrawing = ({ hh, keeps }: FamilyRecord): boolean => hh === 'kid' && keeps.draw === 2

/** Names the photo with the dog that was taken in. A couple's is the same for both of them. */
export const dogPhotoKey = ({ hh, who }: Names) =>
  `dog-photo-${hh === 'couple' || hh === 'kid' ? hh : `${hh}-${who}`}` as const

function dogPhoto(family: Names): string {
  const file = `./assets/home/${dogPhotoKey(family)}.webp`
  return drawing(48, 38, '年糕的合照', sheet([0, 0, 48, 38], 3) + picture(file, [2, 2, 44, 34]))
}

/** How a keepsake looks in this household, whether or not it has it yet. */
export function keepArt(family: FamilyRecord, slot: KeepsakeSlot): string {
  if (slot === 'dog') return dogPhoto(family)
  if (slot === 'shell') return art.shell()
  return hasNewDrawing(family) && slot === 'draw' ? art.draw2(family) : KEEPSAKES[family.hh][slot](family)
}

/** The name of a keepsake, or how to come by it. */
export function keepName(family: FamilyRecord, slot: KeepsakeSlot): string {
  if (slot === 'dog') return '年糕的合照'
  const { drawName, photoName } = KEEPSAKES[family.hh]
  const names = { draw: hasNewDrawing(family) ? '朵朵画画班的新画' : drawName, photo: photoName, shell: '海边的贝壳' }
  const wished = slot === 'draw' ? null : wish(slot === 'photo' ? 'photo' : 'sea', family)
  return format(family.keeps[slot] ? names[slot] : wished ? `心愿：${wished.name}` : '达成一周小目标', family)
}
