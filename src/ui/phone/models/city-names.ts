import { cityMap } from '../../../map/loaded'

/** What a city of the map is called; its id while the map isn't there. */
export const cityName = (id: string): string =>
  cityMap()
    ?.routing.cityLabels()
    .find(({ city }) => city === id)?.name ?? id
