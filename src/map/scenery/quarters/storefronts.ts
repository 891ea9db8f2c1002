// What a shop of a name looks like: its room, its board, and how the board is lettered.
import { lookUp } from '../../../core/plain-data'
import { type ShopLook, STYLED, type TextStyle } from '../../../world/street/shop-look'
import { LBOX } from './sign-tables'

/**
 * Rows are keyed by trade, and `satisfies` checks them while keeping the exact keys, so `STORE_OF`
 * can name only a trade that has a row here. A row gives `serif` or `lit` only where it is true;
 * `storeOf` fills in the rest.
 */
const STORE = {
  cafe: { in: 'cafe', board: 'walnut', ink: '#e7c98a' },
  bakery: { in: 'bakery', board: 'enamel', ink: '#6b4226' },
  eatery: { in: 'eatery', board: 'indigo', ink: '#f3ead8' },
  restaurant: { in: 'restaurant', board: 'redlacquer', ink: '#f0d28a', serif: true },
  market: { in: 'market', board: 'acrylic', ink: '#1f6f4a', lit: true },
  boutique: { in: 'boutique', board: 'lacquer', ink: '#f1ece2' },
  gallery: { in: 'gallery', board: 'lacquer', ink: '#e2c27c', serif: true },
  pharmacy: { in: 'pharmacy', board: 'acrylic', ink: '#1f7a52', lit: true },
  books: { in: 'books', board: 'hinoki', ink: '#2a2620', serif: true },
  hardware: { in: 'hardware', board: 'steel', ink: '#1d2a38' },
  agency: { in: 'agency', board: 'enamel', ink: '#1d3557' },
  florist: { in: 'florist', board: 'hinoki', ink: '#3e5c3a', serif: true },
  studio: { in: 'studio', board: 'acrylic', ink: '#2b2f6b', lit: true },
  hotel: { in: 'hotel', board: 'walnut', ink: '#e7c98a', serif: true },
  traditional: { in: 'traditional', board: 'lacquer', ink: '#e2c27c', serif: true },
} satisfies Record<string, ShopLook>

/** Every name that a shop of the home city can have, with its trade and its English line. */
export const STORE_OF: Readonly<Record<string, readonly [trade: keyof typeof STORE, en: string]>> = {
  咖啡: ['cafe', 'COFFEE'],
  奶茶: ['cafe', 'MILK TEA'],
  西餐厅: ['cafe', 'BISTRO'],
  面包房: ['bakery', 'BAKERY'],
  糕点铺: ['bakery', 'PÂTISSERIE'],
  快餐: ['eatery', 'DELI'],
  早餐: ['eatery', 'BREAKFAST'],
  包子铺: ['eatery', 'BAOZI'],
  豆花: ['eatery', 'DOUHUA'],
  兰州牛肉面: ['eatery', 'NOODLES'],
  麻辣烫: ['eatery', 'MALATANG'],
  烤鸭: ['restaurant', 'ROAST DUCK'],
  烧烤: ['restaurant', 'BBQ'],
  火锅: ['restaurant', 'HOT POT'],
  便利店: ['market', 'MART'],
  超市: ['market', 'MARKET'],
  粮油店: ['market', 'GRAIN & OIL'],
  小商品: ['market', 'GOODS'],
  批发: ['market', 'WHOLESALE'],
  特产: ['market', 'LOCAL GOODS'],
  水果店: ['market', 'FRUIT'],
  品牌服饰: ['boutique', 'APPAREL'],
  裁缝铺: ['boutique', 'TAILOR'],
  珠宝: ['gallery', 'JEWELRY'],
  手表: ['gallery', 'WATCHES'],
  眼镜: ['gallery', 'OPTICAL'],
  大药房: ['pharmacy', 'PHARMACY'],
  中药铺: ['traditional', 'HERBAL'],
  书店: ['books', 'BOOKS'],
  文具店: ['books', 'STATIONERY'],
  书画店: ['books', 'ART SUPPLY'],
  自习室: ['books', 'STUDY ROOM'],
  打印复印: ['books', 'PRINT'],
  五金店: ['hardware', 'HARDWARE'],
  汽配: ['hardware', 'AUTO PARTS'],
  机械配件: ['hardware', 'PARTS'],
  修鞋配钥匙: ['hardware', 'KEYS'],
  手机维修: ['hardware', 'PHONE REPAIR'],
  汽修: ['hardware', 'GARAGE'],
  装修建材: ['hardware', 'BUILD SUPPLY'],
  废品回收: ['hardware', 'RECYCLE'],
  物流托运: ['hardware', 'FREIGHT'],
  银行: ['agency', 'BANK'],
  保险: ['agency', 'INSURANCE'],
  证券: ['agency', 'SECURITIES'],
  律师事务所: ['agency', 'LAW OFFICE'],
  房产中介: ['agency', 'REALTY'],
  售楼处: ['agency', 'SALES GALLERY'],
  旅行社: ['agency', 'TRAVEL'],
  行李寄存: ['agency', 'LUGGAGE'],
  家居: ['boutique', 'HOME'],
  花店: ['florist', 'FLORIST'],
  宠物店: ['florist', 'PET SHOP'],
  网吧: ['studio', 'NET CAFÉ'],
  棋牌室: ['studio', 'GAME ROOM'],
  健身房: ['studio', 'FITNESS'],
  琴行: ['studio', 'MUSIC'],
  理发: ['studio', 'HAIR'],
  宾馆: ['hotel', 'HOTEL'],
  快捷酒店: ['hotel', 'HOTEL'],
  老字号: ['traditional', 'HERITAGE'],
  茶馆: ['traditional', 'TEA HOUSE'],
  酱园: ['traditional', 'PICKLES'],
}

/** A shop that is not listed looks like a market. */
export function storeOf(name: string): Required<ShopLook> {
  // `as const` keeps 'market' a literal key of `STORE`; widened to a string, it could not index
  // the table on the next line.
  const [trade, en] = lookUp(STORE_OF, name) ?? (['market', ''] as const)
  // The order of the spread matters: the defaults come first so that the trade's row can override
  // them. 书店 has the trade 'books', whose row sets `serif` to true, while `lit` stays false and
  // `en` becomes 'BOOKS'. Each call builds a new object, so a caller that changes the result
  // leaves `STORE` as it was.
  return { serif: false, lit: false, ...STORE[trade], en }
}

/** light boxes with wooden faces */
const WOODEN = ['foot', 'beer', 'tea']

/** The lettering of shops, under keys of its own: elsewhere the same name stays plain. */
export function textStyles(): Record<string, TextStyle> {
  const styles: Record<string, TextStyle> = {}
  // `WOODEN` holds keys of `LBOX`, but the style is filed under the text found there, so a key
  // renamed in `LBOX` must be renamed in `WOODEN` too.
  for (const kind of WOODEN) styles[LBOX[kind] + STYLED] = 'serif'
  for (const name of Object.keys(STORE_OF)) {
    const { serif, en } = storeOf(name)
    // Only a name whose trade has serif letters gets an entry: 珠宝, a gallery, does, and 咖啡, a
    // cafe, does not.
    if (serif) styles[name + STYLED] = 'serif'
    // The English line gets its entry whatever the trade. Names may share a line, as 宾馆 and 快捷酒店
    // share 'HOTEL'; the second then writes the same value again, which changes nothing.
    styles[en + STYLED] = 'en'
  }
  return styles
}
