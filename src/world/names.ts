// Names on shop fronts and signs. Roads are laid by position in these lists: add at the end only.

export const SHOPS = [
  '便利店',
  '奶茶',
  '兰州牛肉面',
  '大药房',
  '银行',
  '火锅',
  '烧烤',
  '超市',
  '咖啡',
  '包子铺',
  '五金店',
  '理发',
  '快捷酒店',
  '水果店',
  '麻辣烫',
  '房产中介',
  '花店',
  '烤鸭',
  '面包房',
  '眼镜',
]

export const MALLS = ['时代广场', '购物中心', '星光广场', '百货大楼', '城市广场', '国际商城']

export const ROADS = [
  '人民路',
  '解放路',
  '中山路',
  '建设大道',
  '和平街',
  '文化路',
  '长江路',
  '黄河路',
  '滨江大道',
  '科技路',
  '青年路',
  '朝阳路',
  '东风路',
  '胜利街',
  '光明路',
  '新华路',
  '育才路',
  '友谊大街',
]

/** Shown with the suffix 巷. */
export const ALLEYS = ['槐树', '石板', '井儿', '柳条', '米市', '染坊', '铁匠', '钟楼', '竹竿', '桂花']
