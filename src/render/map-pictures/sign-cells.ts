// Where each sign stands in the signs' picture: `tools/pictures/map/` draws by the same table.
import { grid, type Sheet } from '../look/sheet'

/** The colour in which a light box's name is written over its face. */
export const BOX_INK = {
  ktv: '#f2a9cb',
  foot: '#f0dfbd',
  mahjong: '#2c6a3e',
  tooth: '#2f6da3',
  billiard: '#f0e2b8',
  gaming: '#8fdcff',
  nails: '#a43f68',
  gym: '#c4561f',
  beer: '#f2c470',
  tea: '#2c2a22',
  bed: '#1d3557',
  book: '#a8362b',
}

export const SIGN_SHEET: Sheet = {
  width: 1024,
  height: 2048,
  places: {
    ...grid('bb', ['soda', 'phone', 'estate', 'milk', 'tour', 'noodle'], [0, 0, 336, 224], 3),
    ...grid('box', Object.keys(BOX_INK), [0, 448, 256, 64], 4),
    ...grid('flag', ['new', 'open', 'half', 'fresh', 'mala', 'hotpot', 'sale', 'icecream'], [0, 640, 96, 288], 8),
    ...grid('noren', ['mian', 'cha', 'jiu', 'fu'], [768, 640, 128, 86], 2),
    ...grid('fac', ['tea', 'perfume', 'shoe', 'coffee', 'coat', 'camera'], [0, 1024, 336, 504], 3),
  },
}
