// What the rest of the game asks of the part "garage": the pages of the home screen's Apps, and the shop.
import type { Sheet } from '../../shell/game'
import type { GarageSheet } from '../home/models/garage-model'

export interface Apps {
  /**
   * The page of an App; null for an id without one.
   * @param refresh it is open already, and keeps what the player did there
   */
  projectGarageSheet(id: string, refresh: boolean): GarageSheet | null
  /** Does what was pressed or typed on a page. False for an action that is none of theirs. */
  act(action: string, payload?: unknown): boolean
  /** the open wall of titles offers their hints, and they can be paid now */
  canBuyTitleGuide(): boolean
}

export interface Shop extends Sheet {
  open(): void
  render(): void
  /** a car that was bought or chosen during an order, until that is paid; the end of a shift puts it on too */
  waitingCar: string | null
  /** @param tell the driver hears of it */
  putOnWaitingCar(tell?: boolean): void
}
