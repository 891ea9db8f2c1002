// The plainest home screen: buttons that lead on. It stands in for the home screen, the first choice, the page of a save
// that could not be read and the pause menu until they are there, and goes then.
import './plain.css'
import type { ComponentChildren } from 'preact'
import { render } from 'preact'
import { money } from '../../core/money'
import type { PickSnapshot } from '../../shell/first-screen'
import type { LoadStatus } from '../../shell/game'
import type { Career } from '../../shell/save/record'
import { Button } from '../kit/button'

/**
 * Gets the key of the pressed button's entry, such as 'day' or 'save-retry'.
 */
type Act = (action: string) => void

const Page = ({ title, children }: { title: string; children: ComponentChildren }) => (
  <div class="plain-page">
    <h1>{title}</h1>
    {children}
  </div>
)

/**
 * Makes one button of each entry: the key is the action sent to act, the value is its text. The
 * order of the entries is the order on the screen and the first one is drawn as the primary
 * button, so the main choice has to come first.
 */
const Buttons = ({ act, labels }: { act: Act; labels: Record<string, string> }) => (
  <>
    {Object.entries(labels).map(([action, label], i) => (
      <Button key={action} class={i ? '' : 'primary'} action={action} onAction={act}>
        {label}
      </Button>
    ))}
  </>
)

/**
 * A running shift puts 'resume' in the place of the three ways to start one, so these buttons
 * can't begin a second shift over it.
 */
export function drawHome(host: HTMLElement, career: Career, running: boolean, act: Act): void {
  render(
    <Page title="Velmora">
      <p>
        出车 {career.days} 天 · 存款 {money(career.cash)}
      </p>
      <Buttons
        act={act}
        labels={{
          ...(running ? { resume: '继续出车' } : { day: '早班出车', night: '晚班出车', daily: '今日挑战' }),
          'save-help': '存档帮助',
        }}
      />
    </Page>,
    host,
  )
}

const RETRY = { 'save-retry': '重新读取', 'save-help': '存档帮助', 'reset-game': '重置游戏' }

export function drawLoadStatus(host: HTMLElement, { waiting, failure, actions }: LoadStatus, act: Act): void {
  // Keeps the order of actions: ['save-retry', 'reset-game'] gives 重新读取 as the primary button and
  // 重置游戏 after it.
  const labels = Object.fromEntries(actions.map(action => [action, RETRY[action]]))
  render(
    <Page title={waiting ? '正在读取存档…' : '暂时读不到存档'}>
      <p>{failure?.message}</p>
      <Buttons act={act} labels={labels} />
    </Page>,
    host,
  )
}

export function drawPick(host: HTMLElement, { orient, land, left }: PickSnapshot, act: Act): void {
  // Each flag ticks one button of a pair: land true gives "✓ 横屏" and a plain "竖屏". Without orient
  // the spread adds nothing, and the pair for the screen is left out.
  const chosen = (on: boolean, label: string) => (on ? `✓ ${label}` : label)
  render(
    <Page title="怎么开顺手？">
      <Buttons
        act={act}
        labels={{
          go: '好了，出发',
          ...(orient && { land: chosen(land, '横屏'), port: chosen(!land, '竖屏') }),
          wl: chosen(left, '方向盘在左'),
          wr: chosen(!left, '方向盘在右'),
        }}
      />
    </Page>,
    host,
  )
}

export function drawPause(host: HTMLElement, act: Act): void {
  render(
    <Page title="已暂停">
      <Buttons act={act} labels={{ resume: '继续开车', 'save-help': '存档帮助' }} />
    </Page>,
    host,
  )
}
