/*
 * Registers the ground pictures once. The names, metres and tiles are parallel lists, so a change
 * of order must be made in all three.
 */
import field from '../../../assets/map/field.webp?inline'
import grass from '../../../assets/map/grass.webp?inline'
import gravel from '../../../assets/map/gravel.webp?inline'
import leaves from '../../../assets/map/leaves.webp?inline'
import { mapArt } from '../look/map-art'

export default {
  install(): void {
    mapArt.ground ??= {
      names: ['grass', 'field', 'gravel', 'leaves'],
      gain: 1.275,
      metres: [6, 8, 3, 4],
      tiles: [grass, field, gravel, leaves],
    }
  },
}
