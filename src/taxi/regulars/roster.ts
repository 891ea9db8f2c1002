// Who the regulars are, in the order of their sheet. Their stories come with the passengers' texts; a shift can end, and
// the family can talk of it, without those.
const PEOPLE = [
  ['xiaogezi', '小格子', 3],
  ['zhou', '小周', 4],
  ['wang', '王阿姨', 3],
  ['lin', '林女士', 3],
  ['jie', '阿杰', 3],
  ['liu', '大刘', 3],
  ['zhang', '张大爷', 3],
  ['mei', '小美', 3],
  ['chen', '陈师傅', 3],
  ['zhao', '老赵', 3],
  ['he', '小何', 3],
  ['sun', '孙姐', 3],
  ['wu', '小吴', 3],
  ['leo', 'Leo', 4],
  ['sato', '佐藤', 4],
  ['acheng', '阿成', 4],
  ['fang', '方老师', 3],
  ['jiyeon', '智妍和秀彬', 3],
  ['luca', 'Luca', 4],
  ['zheng', '老郑', 4],
  ['xiaoyu', '小渔', 4],
  ['song', '宋工', 4],
  ['zhongbo', '钟伯', 4],
  ['qin', '秦姐', 4],
  ['agui', '阿贵', 4],
  ['xu', '小许', 4],
  ['feng', '冯工', 4],
] as const

export type RegularId = (typeof PEOPLE)[number][0]

export const ROSTER = PEOPLE.map(([id, name, episodes]) => ({ id, name, episodes }))
