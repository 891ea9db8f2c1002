/*
 * Draws the driver's standing as a card, then the list of tiers with a help text under it. Both
 * halves come from one LevelModel that arrives with its texts ready, so little is decided here
 * beyond what to show. The tier number picks the medal drawing, and the level's colour goes to the
 * stylesheet as a custom property.
 */
import './level.css'
import { medal } from '../../../cabin/medal'
import { Phrase } from '../../kit/phrase'
import { ProgressBar } from '../../kit/progress-bar'
import { StaticArt } from '../../kit/static-art'
import type { LevelModel } from '../models/level'
import { type PageProps, Section } from '../pieces'

/**
 * Test percent against null, not for truth: 0 is a driver who has just reached a level and still
 * needs the bar, while null is the top level, which has none. An empty pendingGrowth hides the
 * notice.
 */
const Standing = ({ name, tier, sub, color, progress, percent, pendingGrowth, score, multiplier, now }: LevelModel) => (
  <section class="app-section app-panel-card standing" style={{ '--tier': color }}>
    <header>
      <StaticArt markup={medal(tier, { size: 64, sub, label: true })} />
      <p>
        <b>{name}</b>
        <small>
          <Phrase>{progress}</Phrase>
        </small>
      </p>
    </header>
    {percent !== null && <ProgressBar value={percent} label="成长值" />}
    {pendingGrowth && <p class="app-notice">{`这一班还没收车，已经跑出的成长值 +${pendingGrowth} 收车时记上。`}</p>}
    <p>
      服务分 <b>{score}</b> · 每单成长值 <b>{`×${multiplier}`}</b>
      <small>
        <Phrase>
          服务分 4.9&nbsp;以上&nbsp;×1.5 · 4.7&nbsp;以上&nbsp;×1 · 4.5&nbsp;以上&nbsp;×0.75 · 再低&nbsp;×0.5
        </Phrase>
      </small>
    </p>
    <p class="now">{now}</p>
  </section>
)

/**
 * A tier's state goes out unchanged as the class of its row, and cur also places the mark beside
 * the name.
 */
export const GarageLevel = ({ snapshot }: PageProps<LevelModel>) => (
  <div class="app-page level">
    <Standing {...snapshot} />
    <Section title="六个大段">
      <ol>
        {snapshot.tiers.map(({ id, name, state, perks, need }) => (
          <li key={id} class={state}>
            <StaticArt markup={medal(id, { size: 28 })} />
            <b>
              {name}
              {state === 'cur' && <mark>现在</mark>}
            </b>
            <small>{need}</small>
            <small class="perks">{perks}</small>
          </li>
        ))}
      </ol>
      <p class="app-help">
        每个大段分 Ⅰ Ⅱ Ⅲ 三级。每完成一单加成长值（远途大单、高速单算两单），收车时结算，只升不降。
        <br />
        开车时点手机上的<b>「听单中」</b>
        {
          '换听单设置：全部 / 大单优先（银牌起，两单里保一个大单，每班次数看等级）/ 近途优先（只接 6 公里以内的单）。空车或来单时点'
        }
        <b>「停止接单」</b>这一班不再来新单，点<b>「开始接单」</b>
        {
          '接着听，不扣服务分。停车时手机旁边的「接单设置」里也有这些，还能看大单剩余、高速单次数和冲单奖励。今日挑战不看等级和听单设置，大家一样。'
        }
      </p>
    </Section>
  </div>
)
