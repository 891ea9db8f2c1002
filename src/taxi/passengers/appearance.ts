// Who sits in the car: always the same body for the same passenger, derived from his name without any draw of chance.
import { strHash } from '../../core/hash'
import { regById } from '../regulars/regulars'
import type { AgeGroup, Sex, TaxiPassenger } from '../types'

export interface Appearance {
  sex: Sex
  ageGroup: AgeGroup
  look: 0 | 1
  child: { sex: Sex } | null
}

const SEXES: readonly unknown[] = ['male', 'female']
const AGES: readonly unknown[] = ['young', 'adult', 'elder']

const WOMAN = /女士|阿姨|奶奶|新娘/
const MAN = /先生|大爷|师傅/
const PREGNANT = '孕妇'

const AGE_OF_KIND: Record<string, AgeGroup> = {
  elder: 'elder',
  student: 'young',
  exam: 'young',
  kid: 'adult',
  bride: 'adult',
  labor: 'adult',
}

function sexByName(name: string, hash: number): Sex {
  if (WOMAN.test(name)) return 'female'
  if (MAN.test(name)) return 'male'
  return hash & 1 ? 'female' : 'male'
}

/** Of ten people three are young and one is old. */
const ageByChance = (hash: number): AgeGroup => (hash % 10 < 3 ? 'young' : hash % 10 < 9 ? 'adult' : 'elder')

/** A passenger may come from an old save and lack anything. */
export function passengerAppearance(pax: Partial<TaxiPassenger> = {}): Appearance {
  const { reg, name = '', tail = '', tag, child } = pax
  const hash = strHash(`${reg ? reg.id : name}|${tail}`) >>> 0
  const regular = regById(reg?.id)
  let { sex, ageGroup, look } = regular ?? pax
  if (!SEXES.includes(sex)) sex = sexByName(name, hash)
  if (!AGES.includes(ageGroup)) ageGroup = ageByChance(hash)
  if (look !== 0 && look !== 1) look = ((hash >>> 1) & 1) as 0 | 1
  if (!regular && tag) {
    const isPregnant = Boolean(tag.label?.includes(PREGNANT))
    if (isPregnant || tag.id === 'bride' || tag.id === 'labor') sex = 'female'
    ageGroup = isPregnant ? 'adult' : (AGE_OF_KIND[tag.id] ?? ageGroup)
  }
  const childSex = SEXES.includes(child?.sex) ? child!.sex : hash & 16 ? 'female' : 'male'
  return { sex: sex!, ageGroup: ageGroup!, look, child: tag?.id === 'kid' ? { sex: childSex } : null }
}

/** Writes into the passenger what he looks like. */
export function assignPassengerAppearance(pax: TaxiPassenger): TaxiPassenger {
  const { child, ...looks } = passengerAppearance(pax)
  Object.assign(pax, looks)
  if (child) pax.child = child
  else delete pax.child
  return pax
}
