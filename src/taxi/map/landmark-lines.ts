// Rides to the landmarks: when people like to go there, and what they say of them.

import { type Line, only } from '../talk/line-picker'

/**
 * Hours are decimal, so [16.5, 19.5] runs from 16:30 to 19:30. A sight may have several spans;
 * here each starts and ends on the same day.
 */
export interface Sight {
  /** hours, from and until */
  best: readonly (readonly [number, number])[]
  /**
   * Each greeting names the place in its own words, as there is no `{dest}` marker in it.
   */
  greet: readonly Line[]
  ride: readonly Line[]
}

/**
 * An id without an entry gives undefined, which the type makes callers handle. Every list keeps at
 * least one line outside `only`, so it doesn't depend wholly on the hour or on dry weather.
 */
export const SIGHT: Readonly<Record<string, Sight | undefined>> = {
  balloons: {
    best: [
      [5.5, 8.5],
      [16.5, 19.5],
    ],
    greet: [
      '师傅，去热气球营地。我鼓了半年的勇气。',
      '去热气球营地，看见天上那几个大彩球就到了。',
      ...only({ h: [5, 18] }, '您好，热气球营地。今天想从上面看看落霞。'),
    ],
    ride: [
      '那气球拴着绳呢，飞不远，正适合我这种胆小的。',
      ...only({ dry: true, h: [5, 18] }, '听说升上去能看见我家阳台，我特意晾了件红衣服。'),
      '点火的时候呼的一声，整个球都亮了，像个大灯笼。',
    ],
  },
  wheel: {
    best: [[18, 23]],
    greet: [
      '师傅，去海边的摩天轮，就是最大的那个圈。',
      '去摩天轮。来海州三回了，这回一定要坐上。',
      '麻烦到摩天轮，有人在售票口等我呢。',
    ],
    ride: [
      '转到最高那一格，一边是海，一边是整个海州。',
      '摩天轮转一圈十几分钟，正好够说一句要紧的话。',
      '小时候觉得那个轮子是推着海浪转的，现在还有点信。',
    ],
  },
  pier: {
    best: [[16.5, 19.5]],
    greet: [
      '师傅，去江边的老码头，我想去吹吹风。',
      '去老码头。不坐船，就是去看看江。',
      '您好，到老码头，顺着江边那条路走到头。',
    ],
    ride: [
      '我爷爷年轻时在那个码头扛过包，木板还是那些木板。',
      '没修桥那会儿，全江城的人都从那儿过江。',
      '在栈桥头上坐一会儿，什么烦心事都让江水带走了。',
    ],
  },
  windmill: {
    best: [[9, 16]],
    greet: [
      ...only({ h: [5, 18] }, '师傅，去风车花田，我连衣服都是照着花挑的。'),
      '去风车花田，看见那架大风车就停。',
      ...only({ h: [5, 18] }, '您好，风车花田。答应了我妈给她拍几张照片。'),
    ],
    ride: [
      '那儿的花一垄一个颜色，像谁把彩笔排整齐了。',
      '风车转得可慢了，看着看着，人也跟着不着急了。',
      '花田是村里人一起种的，每年都悄悄换一种花。',
    ],
  },
}
