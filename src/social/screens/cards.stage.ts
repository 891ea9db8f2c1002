// Every card with its real photo, at its full size; `#photos` shows the photos alone, `#long` the longest texts.

import { busShare } from '../../bus/screens/share'
import { newEstate } from '../../family/home/estate'
import { Renderer } from '../../render/renderer'
import { BUS_SCENERY } from '../../render/street/bus-landscapes'
import { addDrawings } from '../../render/street/objects'
import { deviceClock } from '../../shell/clock'
import { createPackages } from '../../shell/packages/packages'
import { SKY_PICTURES } from '../../shell/packages/sky-pictures'
import { ROADS } from '../../world/names'
import { titleNote, turfNote } from '../notes/collections'
import { dayNote } from '../notes/day'
import * as made from '../notes/examples.fixture'
import { famNote } from '../notes/family'
import type { Note } from '../notes/note'
import { busModel, deliveryModel, freightModel, type ReceiptModel, receiptNote, tripModel } from '../notes/receipts'
import { cashNote, gameNote } from '../notes/savings'
import { turfStats } from '../road-collection'
import { drawCard, sceneKey } from './cards/draw'
import { renderScene } from './poster-scenes'

/**
 * The keys that renderScene understands here, used for the photos alone; with cards on show,
 * sceneKey picks the key from the card.
 */
const SCENES = ['taxi', 'freight', ...['101', '202', '301', '402', '501', 'T1'].map(line => `bus-${line}`)]
const TITLE = { name: '起步之王', desc: '红灯起步较量，一次次赢', n: 3, real: false, got: 6, all: 27 }

/**
 * The terms are passed apart from the model because receipts don't carry them. The examples must
 * be readable, as a null model would give a note without its fields.
 */
const receipt = (model: ReceiptModel | null, mortgageRemainingTerms = 0) =>
  receiptNote({ ...model!, mortgageRemainingTerms })
/**
 * Rules the first streets of the list with falling counts: 3 gives 30, 29 and 28, and 0 gives the
 * empty collection. Above 30 the counts reach 0, which turfStats filters out. The terms stand
 * after the spread so that they replace those of the new estate.
 */
const roads = (owned: number, mortgageRemainingTerms = 0) =>
  turfNote({
    ...turfStats({
      homeEstate: newEstate(),
      roads: Object.fromEntries(ROADS.slice(0, owned).map((name, i) => [name, 30 - i])),
    }),
    mortgageRemainingTerms,
  })

/**
 * A function, so the notes are made when they are needed. The family's note draws on Math.random
 * and may differ from one load to the next.
 */
const usual = (): Note[] => [
  dayNote(made.aDay()),
  receipt(busModel(made.aBusRun(), made.LINE)),
  receipt(freightModel(made.aHaul())),
  receipt(freightModel(made.aHaul({ king: made.kingOver('linchuan', 'qinghe', 'jiangcheng', 'haizhou') }))),
  receipt(tripModel(made.aTrip(), null)),
  receipt(deliveryModel(made.aRiderShift())),
  ...[{}, made.BUS, made.FREIGHT, made.DELIVERY].map(career => cashNote(made.someSavings(career))),
  titleNote(TITLE, made.someSavings()),
  roads(3),
  roads(0),
  famNote(made.aFamilyLife(), Math.random),
  gameNote(made.someSavings()),
]

function longest(): Note[] {
  // Spread into the savings, day and family examples, while the receipts get the same 148 as an
  // argument. It adds the line about the loan and a debt with six digits before the point.
  const mortgaged = { mortgageRemainingTerms: 148, cash: -123456.7 }
  const costs = { serviceFees: 12, store: 8, tow: 200, toll: 35, hotel: 128, hotelCity: '江城', fines: 600 }
  // Seven cities, to stretch the route in the subtitle and, for the road trip, the list of newly
  // visited places as well.
  const everywhere = ['linchuan', 'qinghe', 'yunling', 'yunhu', 'nanwan', 'jiangcheng', 'haizhou']
  const milestone = {
    id: '',
    title: '这周的小目标，达成了',
    detail: '带爸妈去海边住上一个星期，看一回日出，再拍张全家福',
  }
  // A key such as 20261125 has two digits for both month and day, the widest a date can get.
  return [
    dayNote(made.aDay({ ...costs, ...mortgaged, net: -123456.7, daily: { key: 20261125 }, day: 365, title: null })),
    receipt(
      freightModel(made.aHaul({ king: made.kingOver(...everywhere), money: { netMinor: -9876, kingMinor: 0 } })),
      148,
    ),
    receipt(
      tripModel(made.aTrip({ cities: everywhere, newCities: everywhere }), { kind: 'sa', name: '云岭山北服务区' }),
      148,
    ),
    receipt(deliveryModel(made.aRiderShift({ delivered: 12, netMinor: -45 })), 148),
    cashNote(made.someSavings({ ...made.BUS, ...mortgaged })),
    cashNote(made.someSavings({ ...made.DELIVERY, ...mortgaged })),
    titleNote(
      { ...TITLE, name: '易碎品守护者', desc: '完整跑完一班，无急刹、急转、刮蹭和碰撞' },
      { ...made.BUS, ...mortgaged },
    ),
    titleNote(TITLE, { ...made.DELIVERY, ...mortgaged }),
    roads(18, 148),
    famNote(made.aFamilyLife({ ...made.FREIGHT, ...mortgaged, milestone }), Math.random),
  ]
}

export default async function cards(host: HTMLElement): Promise<void> {
  // The hash is a variant and, after an equals sign, a number of columns: #long=3 shows the
  // longest texts in three. With no hash the variant is empty, which means the usual notes in one
  // column.
  const [variant, columns = 1] = location.hash.slice(1).split('=')
  // Appends at once, before the picture has loaded, so the order of the calls is the order on the
  // page.
  const show = (src: string) => host.append(Object.assign(new Image(), { src, style: 'width: 100%' }))
  host.style.cssText = `display: grid; grid-template-columns: repeat(${columns}, 1fr); gap: 2px; align-items: start`
  addDrawings(BUS_SCENERY)
  const fetchPicture = createPackages(SKY_PICTURES, deviceClock).load
  const renderer = new Renderer(document.createElement('canvas'), { fetchPicture })
  const photos = new Map<string, HTMLCanvasElement | null>()
  // Cards with the same scene share one photo, which is rendered the first time that its key is
  // asked for.
  const photoOf = async (key: string) =>
    photos.get(key) ?? photos.set(key, await renderScene(renderer, key, busShare.world)).get(key)!
  const icon = Object.assign(new Image(), { src: '../assets/freight-king-icon.webp' })
  // A canvas draws nothing for an image that hasn't loaded, so the icon has to be ready before the
  // first drawCard. If it can't be decoded, the whole stage fails here.
  await icon.decode()

  // The loops wait for one photo before asking for the next, so the shared renderer has one scene
  // at a time and the cards keep their order.
  if (variant === 'photos') for (const key of SCENES) show((await photoOf(key)).toDataURL())
  else
    for (const { card } of variant === 'long' ? longest() : usual())
      show(drawCard(card, await photoOf(sceneKey(card)), icon))
  // The promise resolves when the pictures can be painted, so whoever awaits it finds a finished
  // page; one that can't be decoded rejects it.
  await Promise.all([...host.querySelectorAll('img')].map(image => image.decode()))
}
