/** What a traveller sees at each city and landmark. */
export const PLACE_STORIES: Readonly<Record<string, string | undefined>> = {
  'city:linchuan': '家所在的城：老城的矮檐挨着商务区的玻璃楼，一条环城高速把它们拢在一起。',
  'city:haizhou': '路开到头就是海，海滨路贴着浪走，远远就能望见岸边那座摩天轮。',
  'city:jiangcheng': '一条大江从城边流过，街上是钢厂养大的烟火气，江边还留着老码头。',
  'city:yunling': '一路爬坡才到的山城，街道短，树林密，出城的小路直通山顶的亭子。',
  'city:qinghe': '田野环抱的安静小城，几个路口就能逛完，城外的花田里立着一架风车。',
  'city:nanwan': '地图尽头的渔港小城，街口吹得到海风，沿着岬角的路能一直开到灯塔。',
  'city:yunhu': '依着一汪湖水的小镇，路少车也少，适合把车窗摇下来慢慢绕着湖开。',
  'spot:jc-spur': '木栈桥一直伸进江里，渡船早已停了班，只剩江风和慢慢过去的水。',
  'spot:nw-spur': '白色的灯塔守在岬角尽头，天一黑，灯光就一圈一圈扫过海面。',
  'spot:yh-spur': '湖边的观景台高出树梢，路绕着它转一整圈，湖水就在车窗外跟着走。',
  'spot:bg-spur': '盘上山顶，路的尽头是一座飞檐小亭，四面除了松林就是远山。',
  'spot:hz-loop-E2E3': '大轮子立在海边慢慢地转，彩色的座舱到了晚上会一格一格亮起来。',
  'spot:qh-loop-S1W3': '小路绕着花田转一圈，一垄一个颜色，正中的风车不紧不慢地转着。',
  'spot:lc-loop-S1W8': '几只彩色热气球拴在草地上起起落落，还没出城就能看见它们。',
  'spot:lc-airport': '机场大道的尽头是长长的航站楼，塔台后面，飞机就停在跑道边上。',
}
