// The phone's small map in its own size, in each of its states.
import { create } from '../../../delivery/district/grid'
import { navOf } from '../../../delivery/drive/routes/graph'
import { Guide } from '../../../delivery/drive/routes/guide'
import { DeliveryMinimap, type MinimapMarks } from './minimap'

/**
 * Builds one district and fills the host with captioned canvases, each holding a minimap drawn
 * once for a fixed pose, goal and set of marks. Every picture has a guide of its own, updated a
 * single time, whose state goes straight into the draw, so nothing moves and nothing carries over
 * from one to the next.
 */
export default function riderMap(host: HTMLElement): void {
  const map = create()
  const door = (id: string) => [...map.merchants, ...map.addresses].find(it => it.id === id)!.door
  const cabinets = map.cabinets.map(cabinet => cabinet.door)
  const stops = [
    { ...door('burger'), pickup: true },
    { ...door('blk11:2'), pickup: false },
  ]
  host.style.cssText = 'display: flex; flex-wrap: wrap; gap: 8px; padding: 8px; background: #16191b; color: #c9cfd1'

  function show(title: string, [x, z, yaw]: [number, number, number], goal: string, marks: MinimapMarks, parked = 0) {
    const figure = host.appendChild(document.createElement('div'))
    const canvas = document.createElement('canvas')
    canvas.style.cssText = 'display: block; width: 164px; height: 120px; border-radius: 8px'
    figure.style.fontSize = '12px'
    // The canvas must be in the laid-out page before the draw below: the map takes its pixel size
    // from clientWidth and clientHeight, and draws nothing when either is 0.
    figure.append(canvas, title)
    const state = new Guide(navOf(map), goal).update({ x, z, yaw, v: 5, mode: 'riding' }, 0)
    // The bike stands `parked` metres towards smaller x: 36 with him at 170 puts it at 134, and 0
    // draws none.
    new DeliveryMinimap(canvas, map).draw(x, z, yaw, state, parked ? { x: x - parked, z } : null, marks)
  }

  const { x, z, yaw } = map.start
  show('to a shop', [x, z, yaw], 'merchant:barbecue', {})
  show('other stops, cabinets', [x, z, yaw], 'address:blk20:1', { stops, cabinets })
  show('an offer', [x, z, yaw], 'merchant:', { cabinets, preview: { shop: door('bento'), drop: door('blk20:1') } })
  show('on foot, bike parked', [170, 51, Math.PI / 2 + 0.4], 'address:blk10:4', {}, 36)
  show('goal far behind', [400, 222.5, Math.PI / 2], 'merchant:noodle', { stops })
  show('at the edge of town', [2.5, 60, 2.6], 'address:blk00:1', { cabinets })
}
