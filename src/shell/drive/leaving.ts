// The ways out of a drive: home, where the shift waits for the next drive, or to its end before its time.
import { isOver, shiftKind } from '../../career/careers'
import type { Game } from '../game'
import { hasOrderToLose } from './lost-order'

export interface Leaving {
  /** Home, without a question. */
  leave(): unknown
  /** These two ask first where something would be lost. */
  driveToGarage(): void
  endShiftEarly(): void
}

const ORDER_LOST = '当前订单会被取消（不扣分），确定回车库？'
const END_TRIAL = '结束在路上试开？试开不保存，回到首页后进度和出发前一样。'

const UNSAVED = {
  trip: '请先确认当前旅程进度保存成功，再离开驾驶界面',
  freight: '请先确认当前货运进度保存成功，再离开驾驶界面',
  bus: '请先确认当前公交进度保存成功，再离开驾驶界面',
}

const ENDINGS = {
  taxi: { done: '提前收车？', early: '提前收车？当前订单会作废。' },
  freight: { done: '本趟货物已交付，确认结算运费和实际支出？', early: '中止这趟运输？不收运费，只结算实际支出。' },
  bus: {
    done: '本班线路已完成，确认正常收车结算？',
    early: '提前结束公交班次？本班占用一个周期名额，未送到的乘客不收票款。',
  },
}

export function createLeaving(game: Game): Leaving {
  function showHome(): void {
    game.sim = null
    game.paused = false
    game.home.render()
    game.cockpit.drawCabin()
  }

  /** A run on a plan leaves only from a checkpoint that can't be lost. */
  async function leaveRun(career: keyof typeof UNSAVED): Promise<void> {
    const { cockpit, saves, sim } = game
    cockpit.clearInput()
    game.paused = true
    const saved = await saves.saveIfPossible()
    if (game.sim !== sim || game.mode !== 'drive') return
    if (saved) showHome()
    else cockpit.toast(UNSAVED[career], 'bad')
  }

  function leaveTaxi(): void {
    const { cockpit, orderSettings, saves, shop } = game
    cockpit.clearInput()
    if (orderSettings.isOpen()) orderSettings.close()
    shop?.putOnWaitingCar()
    void saves.save()
    showHome()
  }

  function leave(): unknown {
    const { data, screens, sim } = game
    const kind = shiftKind(data)
    return screens.leaveDrive(() => {
      // It happens in the dark, and until then the shift may have ended.
      if (game.transactions.open || game.sim !== sim) return
      return kind === 'bus' || kind === 'freight' || kind === 'trip' ? leaveRun(kind) : leaveTaxi()
    })
  }

  function endTrial(): void {
    void game.askConfirm(END_TRIAL, () => {
      game.paused = false
      game.trip?.endTrial()
    })
  }

  function endingQuestion(): string {
    const { shift } = game.data
    if (shift?.service) return ENDINGS[shift.service][isOver(shift) ? 'done' : 'early']
    return ENDINGS.taxi[hasOrderToLose(game) ? 'early' : 'done']
  }

  return {
    leave,

    driveToGarage() {
      const { askConfirm, data, saves, transactions, trip } = game
      if (transactions.open) return
      if (saves.onTrial) return endTrial()
      if (data.shift?.kind === 'trip') return trip?.leave()
      if (hasOrderToLose(game)) void askConfirm(ORDER_LOST, leave)
      else void leave()
    },

    endShiftEarly() {
      const { askConfirm, data, saves, shifts, transactions, trip } = game
      if (transactions.open || !data.shift) return
      if (saves.onTrial) return endTrial()
      if (data.shift.kind === 'trip') return trip?.settle(false)
      void askConfirm(endingQuestion(), shifts.endShift)
    },
  }
}
