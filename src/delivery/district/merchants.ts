/*
 * Keeps the table of shops and finds a row by its id. `create` takes just the ids, in table order,
 * as the pool from which the food blocks get their shops, so a district's records carry an id and
 * no name or colour. Whoever needs those asks `merchantRow` with that id.
 */
import { frozen } from '../../core/frozen'

export interface MerchantRow {
  id: string
  name: string
  tagline: string
  /** of the clerk's apron */
  color: string
}

/** Saves hold the ids, and the order decides where each shop stands: neither may change. */
export const merchants: readonly MerchantRow[] = frozen([
  { id: 'noodle', name: '兰州牛肉面', tagline: '好好吃饭', color: '#8d6a4b' },
  { id: 'bao', name: '包子铺', tagline: '热乎出笼', color: '#995d43' },
  { id: 'tea', name: '奶茶店', tagline: '现做现取', color: '#416659' },
  { id: 'coffee', name: '街角咖啡', tagline: '慢慢喝一杯', color: '#6c5748' },
  { id: 'bakery', name: '晨光面包房', tagline: '每日新鲜出炉', color: '#a36f39' },
  { id: 'rice', name: '家常盖饭', tagline: '热饭热菜', color: '#9a6946' },
  { id: 'dumpling', name: '老街水饺', tagline: '现包现煮', color: '#8b5d45' },
  { id: 'mala', name: '巷口麻辣烫', tagline: '一碗暖暖的', color: '#a65d45' },
  { id: 'duck', name: '酥香烤鸭', tagline: '刚出炉的香气', color: '#905a3e' },
  { id: 'barbecue', name: '炭火烧烤', tagline: '街坊的夜宵', color: '#68594a' },
  { id: 'porridge', name: '清晨粥铺', tagline: '熬得刚刚好', color: '#8e8360' },
  { id: 'bento', name: '三餐便当', tagline: '认真吃每一餐', color: '#687e61' },
  { id: 'fruit', name: '果然鲜切', tagline: '新鲜切好送到', color: '#728852' },
  { id: 'pizza', name: '街坊披萨', tagline: '趁热分享', color: '#a87742' },
  { id: 'dessert', name: '糖角甜品', tagline: '一点日常的甜', color: '#9a8073' },
  { id: 'burger', name: '桥北汉堡', tagline: '现烤现做', color: '#93693c' },
  { id: 'sushi', name: '禾风寿司', tagline: '一口小满足', color: '#607b74' },
  { id: 'curry', name: '咖喱工坊', tagline: '慢炖一锅好味道', color: '#b08e47' },
  { id: 'salad', name: '绿叶轻食', tagline: '新鲜有滋味', color: '#5c8275' },
  { id: 'wonton', name: '夜市馄饨', tagline: '暖心一碗', color: '#627482' },
])

/**
 * An unknown id still gives a usable row, with the id as its name, no tagline and the same colour
 * as the noodle shop, so callers need no check for a missing one. Ids have to be unique, as the
 * first match wins.
 */
export const merchantRow = (id: string): MerchantRow =>
  merchants.find(row => row.id === id) ?? { id, name: id, tagline: '', color: '#8d6a4b' }
