/** What passengers write on the bill, by the stars that they give. */
export const COMMENTS: Record<number, readonly string[]> = {
  5: [
    '师傅人好车稳，一路都在笑。',
    '准时又干净，车里还香香的。',
    '开得太稳了，我在后座睡着了。',
    '话不多不少，刚刚好。',
    '下次还想坐您的车！',
  ],
  4: ['挺好的，再快一点点就完美了。', '师傅不错，就是有个弯拐急了。', '一路顺当，谢谢师傅。'],
  3: ['还行吧，到了就好。', '一般般，有点颠。', '不好不坏，没什么可说的。'],
  2: ['急刹有点多，坐得腰疼。', '忽快忽慢，坐得心里发毛。', '下车的时候腿是软的。'],
  1: ['太吓人了，剩下的路我想走着去。', '一路抓着扶手，手都麻了。', '下次说什么也不坐了。'],
}

/** From who has been in a crash and is content all the same: he praises no smooth ride. */
export const FORGIVEN: readonly string[] = [
  '路上磕了一下，好在人没事，师傅也没慌。',
  '有惊无险，还是平安到了，谢谢师傅。',
  '除了碰那一下，别的都挺好。',
]
