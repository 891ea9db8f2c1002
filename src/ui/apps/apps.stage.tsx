// The pages that take a long life to see. `apps#land` lays them on their side; any other word of the hash picks pages.
import { goodRun, newCompany } from '../../bus/company.fixture'
import type { Save } from '../../career/record'
import { newRider } from '../../delivery/rider.fixture'
import { setLevel } from '../../energy/records'
import type { RegularPassenger } from '../../taxi/regulars/regulars'
import { Frame, gallery } from '../gallery/gallery.fixture'
import { addPages, GarageAppSheet } from '../home/app-sheet'
import { appsGame, driver, truckBoard } from './apps.fixture'
import { projectFreightFleet } from './models/fleets'
import { projectGarageRegulars } from './models/regulars'
import { projectBookTitles } from './models/titles'
import { APP_PAGES } from './pages/pages'

/**
 * The second song holds markup on purpose: the page has to show the tags as typed letters and not
 * as bold text.
 */
const veteran = () =>
  driver({
    ...{ cash: 2846.5, grow: 41.5, score: 4.87, cars: ['c1', 'c2'], car: 'c2' },
    titles: { king: 3, drag: 1, model: 12, coach: 1, guardian: 2, brake: 1 },
    roads: { 人民路: 9, 中山路: 6, 滨江大道: 12 },
    playlist: ['晴天里的收音机', '<b>回家的路</b>'],
  })

function busDriver(): Save {
  const save = newCompany(3000)
  goodRun(save)
  setLevel(save.career, 'bus:bus_short', 0.2)
  save.career.homeApp = 'bus'
  return save
}

function rider(): Save {
  const save = newRider()
  save.career.homeApp = 'delivery'
  return save
}

/**
 * Two of the five have a story, heard up to episode 1 and 2 of three; the last episode has no
 * memo, which the page must also bear.
 */
function regulars() {
  const eps = [{ memo: '蛋糕店开张了，她说下次给你留一块' }, { memo: '第二家店在装修' }, {}]
  // The index spreads the cases: the first two people get a colour and the others none, while
  // `need` goes round in threes. So r0 and r3 need nothing, r1 and r4 need a home, and r2 needs
  // turf.
  const people = ['林小满', '老周', '陈医生', '阿杰', '苏老师'].map((name, i) => ({
    ...{ id: `r${i}`, name, eps, col: ['#c9566f', '#3f7fae'][i], need: [undefined, 'home', 'turf'][i % 3] },
  }))
  const story = { last: 0, f: {}, reunions: 0 }
  const save = driver({ regs: { r0: { ...story, ep: 1 }, r1: { ...story, ep: 2 } } })
  return projectGarageRegulars(save, people as unknown as RegularPassenger[])
}

/**
 * Gives one page of each kind. page0 is filled, on day 6. page1 owns place0 to place2, of which
 * two are found, so it stands at 2 of 3. page2 owns place3 alone, which is not found.
 */
function roadBook() {
  const names = ['老城活地图', '住宅区熟脸', '海州熟门熟路']
  const BOOK = names.map((title, i) => ({ id: `page${i}`, city: i < 2 ? 'linchuan' : 'haizhou', title, cash: 200 }))
  const places = [1, 1, 1, 2].map((page, i) => ({ id: `place${i}`, page: `page${page}` }))
  const { career } = driver({ book: { page0: 6 }, places: { place0: 2, place1: 3 } })
  return projectBookTitles(career, { BOOK, bookPlaces: () => places })
}

/**
 * Laid over a garage page, this shows the state in which a purchase is not yet confirmed.
 */
const failed = { pending: true, error: '保存尚未确认，请重试同一笔。确认前不会再次扣款或开启下一班。' }

/** An App, the save, and what its page shows otherwise. */
const PAGES: Record<string, [app: string, save: () => Save, more?: () => object]> = {
  taxis: ['garage', veteran],
  'taxis-failed': ['garage', veteran, () => failed],
  buses: ['garage', busDriver],
  trucks: ['garage', veteran, () => ({ ...projectFreightFleet(truckBoard(12, 60_000)), charms: undefined })],
  'install-bus': ['bus-install', veteran],
  'install-freight': ['bus-install', veteran, () => ({ career: 'freight' })],
  'install-rider': ['delivery-install', veteran],
  gear: ['dgear', rider],
  level: ['level', veteran],
  turf: ['turf', veteran],
  regulars: ['regs', veteran, regulars],
  ledger: ['ledger', busDriver],
  playlist: ['playlist', veteran],
  'wall-locked': ['titles', veteran],
  'wall-guide': ['titles', () => driver({ ...veteran().career, titleGuideUnlocked: true })],
  'wall-book': ['titles', veteran, () => ({ titles: [], guide: null, book: roadBook() })],
  'wall-bus': ['titles', busDriver],
  'wall-rider': ['titles', rider],
}

export default function stage(host: HTMLElement): void {
  // The pages are registered before the first sheet is drawn from them.
  addPages(APP_PAGES)
  const words = location.hash.slice(1).split(',')
  const land = words.includes('land')
  // Words match as prefixes: `#taxis` picks both `taxis` and `taxis-failed`, and `#wall` picks
  // every wall. Empty words are skipped because each name starts with an empty string, so `#gear,`
  // would otherwise pick them all. `land` begins no name, and alone it therefore leaves the whole
  // list.
  const picked = Object.keys(PAGES).filter(name => words.some(word => word && name.startsWith(word)))
  const pieces = (picked.length ? picked : Object.keys(PAGES)).map(name => {
    const [app, save, more] = PAGES[name]
    // Each page gets a game of its own, so no save leaks into the next. The App must have a page
    // for its save: on null the spread below would throw and the gallery would stay empty.
    const sheet = appsGame(save()).game.apps!.projectGarageSheet(app, false)!
    // The extra fields replace those of the real page key by key and leave the rest. That is why
    // `trucks` sets `charms` to undefined: the freight fleet has no such key, and charms of the
    // page beneath would show through.
    const content = { ...(sheet.content as object), ...more?.() }
    return [
      name,
      <Frame key={name} land={land}>
        <div class={land ? 'land' : ''}>
          <GarageAppSheet snapshot={{ ...sheet, content, refresh: true }} onAction={console.info} />
        </div>
      </Frame>,
    ]
  })
  gallery(Object.fromEntries(pieces))(host)
}
