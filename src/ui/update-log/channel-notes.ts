/*
 * Lists the update notes that only players on certain channels read, each with its lines in the
 * one group 界面与存档. withChannelNotes picks those of the running channel and joins them to the entry
 * of the same id. Several notes may share an id and a channel: their lines then follow each other
 * in the order of this list.
 */
import type { ChannelNote } from './models/log'

const note = (id: string, d: string, channels: string[], ...lines: string[]): ChannelNote => ({
  id,
  d,
  channels,
  groups: [['界面与存档', lines]],
})

/** A note joins the entry of its id. None may be newer than `NEWEST_LOG`. */
export const CHANNEL_NOTES: readonly ChannelNote[] = [
  note(
    '2026-12-26cq',
    '12月26日',
    ['nembla'],
    '流水、小票、账本、地盘和称号都能发成笔记，配一张游戏里拍的海报',
    '第一次晒「我的家」，爸会给你打一笔零花钱',
  ),
  note('2026-12-26cq', '12月26日', ['sorvik'], '流水、小票、账本、地盘和称号都能做成海报，长按就能保存'),
  note(
    '2026-12-26cq',
    '12月26日',
    ['pimbo'],
    '新增「城市之王」排行榜：养家、公交、货运各有周榜和名人堂',
    '今日挑战每天一张榜；收车小票上写着名次，还有离上一名差多少',
  ),
  note('2026-12-26bn', '12月26日', ['pimbo'], '进度会存到云端，换一台没有存档的设备也能接着玩'),
  note('2026-12-26bn', '12月26日', ['pimbo'], '云存档读得慢时可以先开始游戏，读到以后再选'),
  note('2026-12-26bn', '12月26日', ['pimbo'], '本机和云端的进度不一样时，可以比一比再选，另一份也留着'),
  note('2026-12-26al', '12月26日', ['oxa', 'pimbo', 'sorvik'], '设置的存档一栏会写明进度存在哪里、有没有存好'),
  note(
    '2026-12-26ak',
    '12月26日',
    ['oxa'],
    '首页新增「广告加护」：看一段广告，求一份管一班的加护',
    '加护可以先存着；开车时在暂停菜单里也能领',
  ),
]
