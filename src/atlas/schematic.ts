// What the atlas knows beyond the cities and their links.
import type { CityId } from './cities'
import type { LinkId } from './links'

/** 0 to 100, y downwards; chosen so that no two links cross, not to scale. */
export type SchematicPoint = readonly [x: number, y: number]

/** A bus's text is its route; freight is named after the warehouse. */
export type Marker = readonly [kind: 'home' | 'freight' | 'delivery' | 'bus' | 'taxi', text?: string, stop?: string]

export interface SchematicCity {
  point: SchematicPoint
  /** in the order in which their ramps are passed */
  highways: readonly LinkId[]
  markers: readonly Marker[]
}

export const SCHEMATIC: Readonly<Record<CityId, SchematicCity>> = {
  linchuan: {
    point: [44, 64],
    highways: ['linhai', 'linjiang', 'qinglin'],
    markers: [
      ['home', '家'],
      ['freight'],
      ['delivery', '落霞街区'],
      ['bus', '101'],
      ['taxi', '机场 T2'],
      ['taxi', '高铁东站'],
    ],
  },
  haizhou: {
    point: [72, 82],
    highways: ['linhai', 'haijiang', 'haiwan'],
    markers: [['freight'], ['bus', 'T1', '海城游客中心']],
  },
  jiangcheng: {
    point: [14, 70],
    highways: ['haijiang', 'linjiang'],
    markers: [['freight'], ['bus', 'T1', '江城客运中心'], ['bus', 'T1', '青石古镇']],
  },
  yunling: { point: [35, 12], highways: [], markers: [['freight']] },
  qinghe: { point: [52, 40], highways: ['qinglin'], markers: [['freight'], ['bus', '202']] },
  nanwan: { point: [88, 50], highways: ['haiwan', 'huwan'], markers: [['freight'], ['taxi', '南湾渔港']] },
  yunhu: { point: [68, 18], highways: ['huwan'], markers: [['freight'], ['taxi', '云湖景区'], ['bus', '501']] },
}

export const PROV: Readonly<Record<LinkId, readonly [code: string, name: string]>> = {
  linhai: ['S101', '霞海公路'],
  haijiang: ['S102', '沿江公路'],
  linjiang: ['S103', '霞江公路'],
  qinglin: ['S105', '秋霞公路'],
  haiwan: ['S106', '海湾公路'],
  huwan: ['S107', '湖湾公路'],
  wanqing: ['S108', '秋湾公路'],
  jiangyun: ['S201', '江北山路'],
  yunqing: ['S202', '北秋公路'],
  linghu: ['S203', '岭湖山路'],
}
