/*
 * Fills the tables that the taxi code reads its regulars from. PEOPLE ties each id to its texts,
 * and installRegulars walks ROSTER, splits each person into passenger fields and episodes for
 * REGULARS, and puts reunion, home and car lines into tables keyed by the same id. Until it has
 * run, REGULARS is empty and no regular calls. It is meant for a single call, since a second one
 * would push everybody into REGULARS again.
 */
import { REGULARS } from '../../../regulars/regulars'
import { type RegularId, ROSTER } from '../../../regulars/roster'
import { episodeOf, type Person, reunionOf } from '../../episodes'
import { type CarRemarks, REG_CAR_LINES, REG_HOME_LINES, REG_REUNIONS } from '../../reunions'
import { REG_VOICES } from '../../visitors'
import { en } from '../voices/en'
import { ja } from '../voices/ja'
import { ko } from '../voices/ko'
import { sign } from '../voices/sign'
import { acheng } from './acheng'
import { agui } from './agui'
import { chen } from './chen'
import { fang } from './fang'
import { feng } from './feng'
import { he } from './he'
import { jie } from './jie'
import { jiyeon } from './jiyeon'
import { leo } from './leo'
import { lin } from './lin'
import { liu } from './liu'
import { luca } from './luca'
import { mei } from './mei'
import { qin } from './qin'
import { sato } from './sato'
import { song } from './song'
import { sun } from './sun'
import { wang } from './wang'
import { wu } from './wu'
import { xiaogezi } from './xiaogezi'
import { xiaoyu } from './xiaoyu'
import { xu } from './xu'
import { zhang } from './zhang'
import { zhao } from './zhao'
import { zheng } from './zheng'
import { zhongbo } from './zhongbo'
import { zhou } from './zhou'

/**
 * The Record type makes the compiler ask for an entry for each RegularId. The order here has no
 * effect, as REGULARS follows ROSTER.
 */
export const PEOPLE: Record<RegularId, Person> = {
  xiaogezi,
  zhou,
  wang,
  lin,
  jie,
  liu,
  zhang,
  mei,
  chen,
  zhao,
  he,
  sun,
  wu,
  leo,
  sato,
  acheng,
  fang,
  jiyeon,
  luca,
  zheng,
  xiaoyu,
  song,
  zhongbo,
  qin,
  agui,
  xu,
  feng,
}

/** Any regular might say these. */
const CAR_REMARKS: CarRemarks = {
  up: [
    '换车了？我对着车牌看了两遍才敢上。',
    '差点没认出来，还好人没换。',
    '这得跑多少趟才攒得出来啊。',
    '我还在路边找原来那辆呢。',
    '车换好的了，我关门都不敢使劲。',
  ],
  down: ['上回那辆呢？今天轮到它歇班？', '换这辆了？没事，我认的是开车的人。', '这辆也挺好，蹭一下没那么心疼。'],
  car: {
    c1: ['老伙计又出山了？还是这个座儿熟。'],
    c2: ['改开电车了？怪不得没听见您来。'],
    c3: ['这回的座椅真软，我陷进去了。'],
    c4: ['几天不见，开上跑车了？我怎么下去啊。'],
    c5: ['换了个大个儿的，腿总算伸得直了。'],
    c6: ['这么多座，下回我把全家都叫上。'],
    c7: ['新换的这辆静得，我都想小声说话。'],
    c8: ['敞篷的！早说啊，我好戴顶帽子。'],
  },
}

export function installRegulars(): void {
  Object.assign(REG_VOICES, { en, ja, ko, sign })
  // Copies up, down and car into the shared object and leaves its `reg` table alone, which the
  // loop below fills by id.
  Object.assign(REG_CAR_LINES, CAR_REMARKS)
  for (const { id, name } of ROSTER) {
    // What is taken out here stays off the passenger record; `reunion` is dropped because
    // reunionOf gets the whole person below.
    const { story, reunion: _, home, car, ...person } = PEOPLE[id]
    // A place in `story` becomes the episode number that saves count by, so moving or inserting a
    // ride shifts the meaning of stored progress and answers.
    REGULARS.push({ id, name, ...person, eps: story.map(episodeOf) })
    REG_REUNIONS[id] = reunionOf(PEOPLE[id])
    REG_HOME_LINES[id] = home
    if (car) REG_CAR_LINES.reg[id] = [car]
  }
}
