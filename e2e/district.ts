import type { RiderStage } from '../src/render/delivery/rider.stage'
import type { GamePage } from './page'

declare global {
  /** On the stage `rider#idle`. */
  var rider: RiderStage
}

/** Opens a moment of the scripted ride through the rider's district. */
export async function openDistrict({ open, page }: GamePage, moment = 'idle'): Promise<void> {
  await open(`tools/stage.html?rider#${moment}`)
  await page.waitForSelector('[data-ready]', { state: 'attached' })
}
