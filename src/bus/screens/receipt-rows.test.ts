/*
 * Runs whole shifts on fixture saves and checks the words and figures that the receipt rows make
 * of them. Each builder settles a run on a save and then gives that same save to receiptModel, so
 * the rows are read from a real settlement and not from a hand-written receipt. Three builders
 * cover a completed run, one ended early with a skipped stop, and a tour. The later tests look at
 * savings, stop states, highlights and forecasts.
 */
import { expect, test } from 'vitest'
import { homeOwner } from '../../family/home/home.fixture'
import { goodRun, newCompany, runningCompany, TestDriver, veteranCompany } from '../company.fixture'
import { selectRoute } from '../depot'
import { depotModel, type SoundDepot } from '../depot-model'
import { projectBusForecast } from '../forecast'
import { projectBusHighlights } from '../highlights'
import { receiptModel } from '../receipt'
import { settle } from '../settle'
import { goodRunHint, mistakesLine, moneyRows, runLine, savings, stationRow, stationsOf } from './receipt-rows'

function complete() {
  const save = newCompany()
  return receiptModel(goodRun(save), save)
}

/**
 * Mistakes have to be recorded before settle reads the save. Red comes before scrape here, yet the
 * expected line names scrape first, because mistakesLine follows its own table.
 */
function early() {
  const driver = new TestDriver(runningCompany()).serveUpTo(2).skipStop()
  driver.mistake('red', 1)
  driver.mistake('scrape', 1)
  return receiptModel(settle(driver.save, false), driver.save)
}

function tour() {
  const save = veteranCompany()
  selectRoute(save, 'T1')
  return receiptModel(goodRun(save), save)
}

const USUAL = ['服务奖励', '油 / 电费']
const TOWN = ['正确送达的散客票款', '本班月卡收入', ...USUAL]

// A string is matched as a part of the line, so a hint may go on after it. The tour's pattern
// allows no further dot after the kind name, which proves that the cycle is left out.
test.for([
  [complete, '完整跑完本班 · 高峰 · 第 1 期第 1 班', TOWN, '服务分 100，达到 70 分好评线 · 距二星还差 1 个好评班'],
  [early, '提前结束本班 · 高峰 · 第 1 期第 1 班', [...TOWN, '交通罚款', '修车'], '提前收车不计好评班'],
  [tour, /^完整跑完本班 · [^·]+$/, ['正确送达的团客票款', ...USUAL], /分好评线/],
] as const)('the rows of a receipt add up to what is brought home (%#)', ([make, line, labels, hint]) => {
  const receipt = make()
  const rows = moneyRows(receipt)
  expect(runLine(receipt)).toMatch(line)
  expect(goodRunHint(receipt)).toMatch(hint)
  expect(rows.map(({ label }) => label)).toEqual(labels)
  const sum = rows.reduce((yuan, { value }) => yuan + Number(value.replace('¥', '')), 0)
  // Minor units are tenths of a yuan, hence the factor of 10; the loose comparison absorbs
  // rounding in the sum of decimals.
  expect(sum * 10).toBeCloseTo(receipt.money.netMinor)
})

test('the savings are told with the instalment of the home that they lost', () => {
  const save = newCompany()
  save.career.homeEstate = homeOwner(0).career.homeEstate
  const receipt = receiptModel(goodRun(save), save)
  expect(savings(receipt)).toBe(`房贷还款 -¥220 · 存款 ¥${receipt.money.netMinor / 10 - 220}`)
  expect(savings(complete())).toMatch(/^存款 ¥/)
})

test('a run that was ended early says what became of each stop', () => {
  const receipt = early()
  // Stop 9 has no riders counted as left by the early end, so it gets the last fallback wording
  // where stop 3 gets the one before it.
  const states = stationsOf(receipt).map((station, i) => stationRow(station, i).state)
  expect([states[1], states[2], states[3], states[9]]).toEqual(['完成停靠', '漏站', '提前结束', '未完成服务'])
  expect(mistakesLine(receipt)).toBe('平稳扣分：剐蹭 1 次 · 闯红灯 1 次')
  expect(projectBusHighlights(receipt.fun!, true).headline).toBe('本班已留下的驾驶高光')
})

test('a record is not called broken before it is saved', () => {
  const { fun } = complete()
  expect([false, true].map(saved => projectBusHighlights(fun!, saved).headline)).toEqual([
    '个人纪录待保存确认',
    '刷新个人纪录',
  ])
})

test('every line has a forecast in words', () => {
  const save = veteranCompany()
  for (const { id } of (depotModel(save) as SoundDepot).routes) {
    selectRoute(save, id)
    for (const forecast of (depotModel(save) as SoundDepot).forecasts) {
      // The reason is taken out first because it is empty, and an empty text between two others
      // would join to the double comma that is forbidden below.
      const { reason, ...words } = projectBusForecast(forecast, 'bus_short')
      expect(reason).toBe('')
      expect(Object.values(words).join()).not.toMatch(/undefined|NaN|,,/)
    }
  }
})
