import color from '../../../assets/map/plants.webp?inline'
import alpha from '../../../assets/map/plants-coverage.webp?inline'
import type { Cell } from '../geometry'
import { mapArt } from '../look/map-art'

/** Width to height, in the order of the picture: three rows of three squares, then two bands. */
const ASPECT = {
  grass: 1.306,
  'flowers-yellow': 1.355,
  'flowers-white': 1.546,
  'flowers-purple': 1.279,
  reeds: 1.016,
  rapeseed: 1.054,
  'leaf-clump': 1.029,
  'tree-broadleaf': 0.984,
  'tree-conifer': 0.647,
  'woods-broadleaf': 3.859,
  'woods-conifer': 3.066,
}

const cell = (i: number): Cell =>
  i < 9 ? [(i % 3) / 3, 0.75 - Math.floor(i / 3) / 4, 1 / 3, 0.25] : [0, (10 - i) / 8, 1, 0.125]

export default {
  install(): void {
    const names = Object.keys(ASPECT)
    mapArt.flora ??= { names, tiles: names.map((_, i) => cell(i)), aspect: Object.values(ASPECT), color, alpha }
  },
}
