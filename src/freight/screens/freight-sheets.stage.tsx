// The board and the receipt in their states. The hash names one of them, at the size of the window: #king.
import { render } from 'preact'
import type { Save } from '../../career/record'
import { envelopeOf, NO_INVITATIONS } from '../../ui/career-sheets'
import { Frame, gallery } from '../../ui/gallery/gallery.fixture'
import { boardModel } from '../board'
import { hauling, newHaulier, unloaded } from '../haulier.fixture'
import { settle } from '../settle'
import { FreightBoard } from './board'
import { FreightReceipt } from './receipt'
import { projectBoard, projectReceipt } from './snapshots'

const say = (action: string) => console.info(action)

/**
 * Pending but not busy is the state in which the retry button can be pressed.
 */
const FAILED = {
  pending: true,
  busy: false,
  error: '保存尚未确认，请重试同一笔。',
  transactionLabel: '确认接单与运输路线',
}

/**
 * The save passes through boardModel and projectBoard, so a change to either of them shows here
 * too.
 */
const board = (save: Save, envelope = envelopeOf(null)) => (
  <FreightBoard snapshot={projectBoard(boardModel(save), envelope, new Map())} onAction={say} />
)

function receipt(points: number, delivered: boolean, envelope = envelopeOf(null)) {
  // From 24 points up the run takes a king offer, below that an ordinary one: 43 gives a king
  // receipt, 7 and 0 do not.
  const save = hauling({ points }, offer => !!offer.king === points >= 24)
  // Written before settle, which turns the run into the receipt, so that distance, time, toll,
  // shop and repair have figures to show.
  Object.assign(save.shift.freight, { km: 20.4, elapsedSeconds: 388, tollMinor: 140, storeMinor: 130, swings: 1 })
  save.shift.today.repair = 18
  const settled = settle(delivered ? unloaded(save) : save, delivered)
  return <FreightReceipt snapshot={projectReceipt(settled, envelope, NO_INVITATIONS)} onAction={say} />
}

/**
 * The keys are what the hash may name. All sheets are built when the module loads, so a fixture
 * that throws stops every one of them, not just its own.
 */
const SHEETS = {
  board: board(newHaulier()),
  king: board(
    newHaulier({ points: 47, city: 'haizhou', selected: 'freight_heavy', boardRound: 2, relations: { daily: 4 } }),
  ),
  pending: board(hauling(), FAILED),
  delivered: receipt(7, true),
  'king-delivered': receipt(43, true),
  'ended-early': receipt(0, false),
  settling: receipt(0, true, FAILED),
}

export default function freightSheets(host: HTMLElement) {
  // "#king" is cut to "king" and shown alone. An empty or unknown hash finds no sheet and falls
  // through to the gallery of all.
  const one = SHEETS[location.hash.slice(1) as keyof typeof SHEETS]
  if (one) return render(<div style={{ position: 'relative', height: '100vh' }}>{one}</div>, host)
  return gallery(
    Object.fromEntries(Object.entries(SHEETS).map(([name, sheet]) => [name, <Frame key={name}>{sheet}</Frame>])),
  )(host)
}
