// The colours of the street. Users share these arrays and never change them.
import { lin } from '../geometry'

/**
 * Roads, ground, grass, fields and leaves are recognised by their exact colour in the general material, which gives
 * them wetness, snow, grain and texture: paint such a surface with its entry as it stands, never mixed or rounded.
 */
export const colors = {
  // street surfaces and markings
  road: lin('#5b5d62'),
  road2: lin('#57595e'),
  /** painted asphalt, and like it brighter by day than it is written here */
  bikeLane: lin('#4b6054'),
  walk: lin('#b3afa5'),
  walk2: lin('#aca89e'),
  curb: lin('#d6d2c8'),
  ground: lin('#8c8b84'),
  grass: lin('#6d9a4f'),
  plaza: lin('#bdb8ac'),
  gasG: lin('#a8a6a0'),
  line: lin('#ecece8'),
  yellow: lin('#e8b923'),
  tactile: lin('#d7b547'),
  mh: lin('#3d3f43'),
  // trees and foliage
  pit: lin('#5a4a3a'),
  trunk: lin('#6b4f36'),
  leaf: lin('#4f8a4a'),
  leaf2: lin('#3d7843'),
  leafA: lin('#5e9a52'),
  leafB: lin('#2f6238'),
  leafHi: lin('#86b86a'),
  // poles and people
  pole: lin('#6a6f76'),
  pole2: lin('#44484f'),
  dark: lin('#23262c'),
  skin: lin('#e6c3a0'),
  hair: lin('#1d1b1a'),
  pants: lin('#2d3140'),
  // glass, wood, signs and materials
  glass: lin('#566c7d'),
  glassN: lin('#ffd79a'),
  wood: lin('#7a5234'),
  tile: lin('#43464b'),
  board: lin('#1f5fbf'),
  white: lin('#f0f0ec'),
  red: lin('#c62d2d'),
  steel: lin('#9aa1a8'),
  crane: lin('#e0b13a'),
  pav: lin('#a8322b'),
  black: lin('#141518'),
  rim: lin('#a4aab0'),
  lens: lin('#f4f1e6'),
  roof: lin('#77797e'),
  concrete: lin('#a3a19b'),
  // lamps by day and lit
  lightN: lin('#ffe2a8'),
  tail: lin('#6a1010'),
  head: lin('#f2efe0'),
  plate: lin('#2a5bd7'),
  // vehicles and screens
  bus: lin('#2f9e5b'),
  taxi: lin('#f0c419'),
  screen: lin('#1a2230'),
  led: lin('#ff9d2e'),
  // highway and open country
  hwRoad: lin('#56595f'),
  hwRoad2: lin('#53565c'),
  shoulder: lin('#64676c'),
  barrier: lin('#b9b7af'),
  rail: lin('#c9cdd2'),
  grass2: lin('#7aa35b'),
  grass3: lin('#5d8742'),
  field1: lin('#7fa656'),
  field2: lin('#a3b35d'),
  field3: lin('#8f7c5c'),
  field4: lin('#5f8a45'),
  field5: lin('#b3a468'),
  hill1: lin('#587d4b'),
  hill2: lin('#4e7059'),
  pylon: lin('#8e959c'),
  hwGreen: lin('#0d6b3e'),
  etc: lin('#4b3aa8'),
  nbPanel: lin('#8fa6b3'),
  roofRed: lin('#a0473a'),
} as const
