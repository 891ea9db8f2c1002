/*
 * Hooks the truck into the game: install puts the freight part on game.freight, then adds the city
 * sign to the street drawings and the freight card to the phone. The part is joined from the
 * functions of the drive, those of the sheets and a few small readers of the save. These readers
 * look at the save when they are called, so they follow it as it changes.
 */
import { cities, cityName, isCityId } from '../../atlas/cities'
import { lin } from '../../render/geometry'
import { colors } from '../../render/look/colors'
import { addDrawings, type Drawings } from '../../render/street/objects'
import { postSign } from '../../render/street/signs/sign-kit'
import type { Game } from '../../shell/game'
import type { MainPart } from '../../shell/packages/main-parts'
import { element } from '../../ui/kit/element'
import { FreightPhoneCard } from '../../ui/phone/freight/freight-card'
import { addPhoneCards } from '../../ui/phone/phone-card'
import { isShift, recordOf } from '../career'
import { inspect } from '../inspect/save'
import { adTotals } from '../money'
import { freightSwitches } from '../road-choice'
import { growthModel, titlesModel } from '../titles'
import { vehicles } from '../trucks'
import { mountFreightBoard } from './board'
import { createFreightDrive } from './drive'
import type { FreightPart } from './part'
import { mountFreightReceipt } from './receipt'
import { createFreightSheets } from './sheets'

const DRAWINGS: Drawings = {
  freightCitySign(chunk, { z, u, city }) {
    // An unknown city gets no sign, as there would be no name or color to look up.
    if (!isCityId(city)) return
    const { name, district, color } = cities[city]
    const plate = {
      x0: -1.7,
      x1: 1.7,
      y0: 3.6,
      y1: 5.2,
      face: lin(color),
      border: colors.white,
      inset: 0.08,
      stroke: 0.06,
    }
    const face = postSign(chunk, chunk.frameAt(z, u), { ...plate, poles: [-0.8, 0.8], pole: { r: 0.08 } })
    // 4.4 is the middle of the plate, halfway between 3.6 and 5.2, so the text has to move along
    // with the plate.
    face.text(`${name} · ${district}`, [0, 4.4], 0.5, colors.white)
  },
}

function home({ data }: Game): ReturnType<FreightPart['home']> {
  // A save that is not sound is not read any further: the home page gets zeros, empty names and
  // the growth of an empty record.
  if (!inspect(data).ok) return { delivered: 0, points: 0, city: '', vehicle: '', growth: growthModel(recordOf({})) }
  const record = recordOf(data.career)
  const { totals, points, city, selected } = record
  return {
    delivered: totals.delivered,
    points,
    city: cityName(city),
    vehicle: vehicles[selected].name,
    growth: growthModel(record),
  }
}

export default {
  install(game) {
    const address = new URLSearchParams(location.search)
    // Both keys are needed for the legacy roads, and only their presence counts: "?legacyfreight"
    // alone keeps the map, "?debug&legacyfreight" turns it off.
    freightSwitches.mapFreight = !(address.has('debug') && address.has('legacyfreight'))
    // The drive's functions look up game.freight only when they run, so they can be made before it
    // is assigned.
    game.freight = {
      ...createFreightDrive(game),
      ...createFreightSheets(game, {
        board: onAction => mountFreightBoard(element('freight-board'), { onAction }),
        receipt: onAction => mountFreightReceipt(element('freight-receipt'), { onAction }),
      }),
      home: () => home(game),
      titlesModel: canShare => titlesModel(game.data.career, canShare),
      adTotals: ({ shift }) => (isShift(shift) ? adTotals(shift) : {}),
    }
    addDrawings(DRAWINGS)
    addPhoneCards({ freight: FreightPhoneCard })
  },
} satisfies MainPart
