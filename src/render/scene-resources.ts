// What the drives of each career show besides the street. Whoever adds something that appears in the middle of a drive adds
// it here, so that it is ready by then.
import { QUEUE_LOOKS } from './bus-queues'
import type { PinKind } from './guides/markers'
import type { Resource } from './preparation'
import type { Renderer } from './renderer'
import { LampGlow } from './street/lamp-glow'

export interface SceneRequest {
  /** taxi when absent */
  career?: string
  /** scenery of the bus route */
  busProfile?: string
}

/** In the order in which they are made ready. */
const COMMON = ['turn-R', 'turn-L', 'turn-on', 'turn-off', 'pin-dest', 'pin-chase', 'pin-finish']
const DRAWN = ['guidance', 'signals', 'toll', 'weather', 'bolt', 'king', 'flashes', 'traffic']
const OWN: Record<string, readonly string[]> = {
  taxi: ['passenger', 'pin-pax', 'walkers', 'rage'],
  bus: ['pin-bus', 'bus-dock', 'walkers'],
  freight: ['pin-freight', 'walkers'],
  delivery: [],
}

/** What a part that comes on demand draws. */
export interface AddedResource {
  /** only for the drives of this career; absent, for all */
  career?: string
  make(renderer: Renderer): Resource
}

const added = new Map<string, AddedResource>()

export function addResources(resources: Record<string, AddedResource>): void {
  for (const [key, resource] of Object.entries(resources)) added.set(key, resource)
}

const queueKeys = (profile: string) => Array.from({ length: QUEUE_LOOKS }, (_, look) => `bus-${look}:${profile}`)

export const sceneKeys = ({ career = 'taxi', busProfile = 'community' }: SceneRequest): string[] => [
  ...(career === 'bus' ? queueKeys(busProfile) : []),
  ...(OWN[career] ?? OWN.taxi),
  ...COMMON,
  ...DRAWN,
  ...[...added.keys()].filter(key => (added.get(key)!.career ?? career) === career),
]

export function makeResource(renderer: Renderer, key: string): Resource {
  if (added.has(key)) return added.get(key)!.make(renderer)
  const { markers, headlights, signals, tollArms, precipitation, lightning, topModeSky } = renderer
  const [group, kind] = key.split('-')
  switch (group) {
    case 'pin':
      return { textures: [markers.texture(kind as PinKind)] }
    case 'turn':
      return { textures: [markers.turnSign.texture(kind)] }
    case 'guidance': {
      const { pin, flag, turnSign } = markers
      const { stopZone, energyBay, danger } = renderer
      const onRoad = [stopZone.object, ...energyBay.objects, danger.zone, danger.line]
      return {
        objects: [pin, flag, turnSign.sprite, turnSign.ribbon.mesh, headlights.flash, ...onRoad],
        textures: [...energyBay.textures, danger.texture],
      }
    }
    case 'bus': {
      if (kind === 'dock') return { objects: renderer.busDock.make() }
      const [look, profile] = kind.split(':')
      return { objects: [renderer.busQueues.make(Number(look), profile).mesh] }
    }
    case 'traffic':
      return { objects: [renderer.traffic.make()] }
    case 'walkers':
      return { objects: [renderer.makeWalkers().group] }
    case 'rage': {
      const { sprite, textures } = renderer.makeRageBadge()
      return { objects: [sprite], textures }
    }
    case 'passenger':
      return { objects: renderer.passenger.make() }
    case 'flashes':
      return { objects: renderer.flashes.sprites }
    case 'signals':
      return { objects: [signals.sample()] }
    case 'toll':
      return { objects: [tollArms.mesh] }
    case 'weather':
      // And what only the dusk brings.
      return { objects: [precipitation.group, renderer.sky.stars, new LampGlow([0, 0, 0])] }
    case 'bolt':
      return { objects: [lightning.make()] }
    case 'king':
      return { objects: topModeSky.make() }
    default:
      throw new Error(`Unknown rendering resource: ${key}`)
  }
}
