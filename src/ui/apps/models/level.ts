// The driver's level: how far it is to the next, and what each tier brings.
import type { Save } from '../../../career/record'
import { fmtG } from '../../../core/figures'
import { tPerks } from '../../../taxi/driver/tier-perks'
import { growMul, growOf, LV_NEED, LV_SUB, level, TIERS } from '../../../taxi/driver/tiers'
import { REG_K } from '../../../taxi/passengers/passenger-kinds'

/** The first tier with VIP orders, and the one whose drivers are known in town. */
const [PLATINUM, FAMOUS] = [3, 5]

const percentOf = (share: number): string => `${Math.round(share * 100)}%`

function perksNow(t: number): string {
  const { hw, comm, near, big, vip = 0, king } = TIERS[t]
  return [
    `现在：每班高速单最多 ${hw} 单`,
    `平台抽成 ${percentOf(comm)}`,
    near && '派单更近',
    big && `大单优先每班 ${big} 次`,
    REG_K[t] > 1 && '熟客来得更勤',
    vip && (vip > TIERS[PLATINUM].vip! ? 'VIP 单更常见' : '偶尔接到 VIP 单'),
    t >= FAMOUS && '乘客偶尔认出你',
    king && `王者模式时长 +${percentOf(king)}`,
  ]
    .filter(Boolean)
    .join(' · ')
}

export function projectLevel({ career, shift }: Save) {
  const grown = growOf(career)
  const { name, t, tier, sub, lo, hi } = level(grown)
  const multiplier = growMul(career.score)
  const unbooked = shift && 'today' in shift && shift.today.grow
  const growth = `成长值 ${fmtG(grown)}`
  return {
    ...{ name, tier: t, sub, growth, multiplier, color: tier.col },
    progress:
      hi === null
        ? `满级了 · ${growth}`
        : `${growth} / ${hi} · 照现在的服务分，再跑约 ${Math.ceil((hi - grown) / multiplier)} 单升级`,
    /** of the way to the next level; null at the top */
    percent: hi === null ? null : Math.round(((grown - lo) / (hi - lo)) * 100),
    pendingGrowth: unbooked ? fmtG(unbooked) : '',
    score: career.score.toFixed(2),
    now: perksNow(t),
    tiers: TIERS.map(({ name }, id) => ({
      id,
      name,
      state: id < t ? 'done' : id === t ? 'cur' : 'lock',
      perks: tPerks(id),
      need: id ? `成长值 ${LV_NEED[id * LV_SUB.length]}` : '起步',
    })),
  }
}

export type LevelModel = ReturnType<typeof projectLevel>
