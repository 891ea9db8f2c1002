// Whoever has run dry, and the help that he can call; null for all others.
import { clamp } from '../../../core/math'
import { formatMoneyMinor } from '../../../ui/kit/energy/energy-texts'
import type { EnergyKind, EnergyView } from '../../view'
import { inMinutes, type SheetButton } from './words'

export interface EnergyRescueModel {
  kind: EnergyKind
  title: string
  body: string[]
  warning: string
  /** the rescue is on its way */
  waiting: { label: string; percent: number } | null
  primary: SheetButton | null
  secondary: SheetButton | null
  link: SheetButton | null
  /** what is asked before an action */
  confirm: Record<string, { title: string; text: string; label: string }>
  /**
   * The actions open to the player right now; empty while he waits for the rescue.
   */
  actions: string[]
}

/**
 * Two stages: first the choice between calling help and ending the shift, then, once waiting is
 * set, just the progress without buttons.
 */
export function projectEnergyRescue(view: EnergyView | null): EnergyRescueModel | null {
  const stranded = view?.stranded
  if (!view || !stranded) return null
  const { isEv, priceMinor, minutes, carrying, waiting, progress } = stranded
  const common = {
    kind: isEv ? 'ev' : 'fuel',
    title: isEv ? '车没电了' : '车没油了',
    link: null,
  } as const
  if (waiting) {
    // Progress is a fraction: 0.256 gives 26. The clamp holds the bar within 0 to 100 if progress
    // runs past its ends.
    const percent = clamp(Math.round(progress * 100), 0, 100)
    return {
      ...common,
      body: [],
      warning: '',
      waiting: { label: '救援车正在赶来…', percent },
      primary: null,
      secondary: null,
      confirm: {},
      actions: [],
    }
  }
  const price = formatMoneyMinor(priceMinor)
  // A fuel car names its own fuel, with petrol as the fallback when the view has none.
  const brought = isEv ? '电量' : view.fuel || '汽油'
  // One constant for the button, the key in confirm and the entry in actions: if they differed,
  // the question before ending the shift would not be found.
  const end = 'energy:end-shift'
  return {
    ...common,
    body: [
      `备用${isEv ? '电量' : '油量'}已用完，车停在了路边。`,
      `道路救援送来 15% ${brought}，费用 ${price}，${inMinutes(minutes)}。`,
    ],
    warning: carrying ? '乘客在车上：等待期间不计费，乘客感受会下降。' : '',
    waiting: null,
    primary: { label: `呼叫道路救援 ${price}`, action: 'energy:rescue' },
    secondary: { label: '收车结算', action: end },
    confirm: {
      [end]: {
        title: '现在收车结算？',
        text: `按提前收车结算，道路救援费 ${price} 照扣。`,
        label: '确认收车结算',
      },
    },
    actions: ['energy:rescue', end],
  }
}
