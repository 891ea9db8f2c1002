// The road of a bus line, from a car's seat. The hash takes all that the street's stage takes: #line=T1&z=3200&hour=9.

import { BUS_SCENERY } from '../../render/street/bus-landscapes'
import { addDrawings } from '../../render/street/objects'
import street from '../../render/street.stage'
import { WORLD_GENERATION } from '../config'
import { routes } from '../routes'
import { BusWorld } from './world'

export default function busRoad(host: HTMLElement): Promise<void> {
  const { route } = routes[new URLSearchParams(location.hash.slice(1)).get('line') ?? '101']
  const world = new BusWorld(route, {
    bridgeVersion: 1,
    tunnelVersion: 4,
    worldGenerationVersion: WORLD_GENERATION,
    energyVersion: 1,
  })
  addDrawings(BUS_SCENERY)
  return street(host, sim => Object.assign(sim, { world, cars: [] }))
}
