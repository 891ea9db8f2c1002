// What every drive leaves out that takes no fares: a bus, a truck, a road trip.
import type { Sim } from './sim'

/** Orders, passengers and bills. A late command of the taxi's phone lands here too. */
const TRADE = [
  ...(['orders', 'accept', 'reject', 'cancel', 'stopListen', 'startListen', 'contact', 'arrived'] as const),
  ...([
    'startTrip',
    'endTrip',
    'collect',
    'ratePax',
    'say',
    'sayAs',
    'react',
    'comfort',
    'chatTick',
    'chatAnswer',
  ] as const),
] satisfies (keyof Sim)[]

/** What only a taxi meets on its way. */
const ROAD_EVENTS = [
  ...(['events', 'spawnAmb', 'spawnEbike', 'spawnRage', 'rageFromFlash', 'rageTick'] as const),
  ...(['startChase', 'chaseTick', 'chaseWin', 'chaseLost'] as const),
] satisfies (keyof Sim)[]

const NO_FARES = {
  canBeAngered: () => false,
  makeOffer: () => null,
  regOffer: () => null,
  comm: () => 0,
  hwLeft: () => 0,
  bigLeft: () => 0,
} satisfies Partial<Record<keyof Sim, unknown>>

const nothing = (): void => {}

/**
 * Takes the taxi trade out of a variant. Call it after `compose`: what the variant does in its own way stays.
 * @param more operations that do nothing in this variant either
 */
export function withoutTaxi({ prototype }: { prototype: Sim }, more: readonly (keyof Sim)[] = []): void {
  const silent = [...TRADE, ...ROAD_EVENTS, ...more].map(name => [name, nothing] as const)
  for (const [name, value] of [...silent, ...Object.entries(NO_FARES)]) {
    if (!Object.hasOwn(prototype, name))
      Object.defineProperty(prototype, name, { value, writable: true, configurable: true })
  }
}
