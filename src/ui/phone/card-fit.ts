// Two things that a card must measure on the page: an amount that is too wide, and a map that has no room.

/** px */
const LEAST_FONT = 16
const USUAL_FONT = 26

/** The last fit of each amount: measuring again would change nothing. */
const fitted = new WeakMap<HTMLElement, string>()

/** Makes an amount as small as its card needs it; what still is too wide may break. */
export function fitAmount(amount: HTMLElement | null): void {
  const width = amount?.clientWidth
  const number = amount?.lastElementChild as HTMLElement | null
  if (!amount || !number || !width) return
  const key = `${width}:${amount.textContent}:${Boolean(amount.closest('.tiny'))}`
  if (fitted.get(amount) === key) return
  fitted.set(amount, key)
  amount.style.fontSize = number.style.maxWidth = number.style.overflowWrap = number.style.whiteSpace = ''
  const font = Number.parseFloat(getComputedStyle(amount).fontSize) || USUAL_FONT
  const wanted = number.offsetWidth
  if (wanted <= width) return
  const scaled = Math.floor(((font * width) / wanted) * 10) / 10
  amount.style.fontSize = `${Math.max(Math.min(font, LEAST_FONT), Math.min(font, scaled))}px`
  if (number.offsetWidth <= width) return
  number.style.maxWidth = '100%'
  number.style.whiteSpace = 'normal'
  number.style.overflowWrap = 'anywhere'
}

/** px in which the last row that is seen fades out: `--fades` */
const FADES = 10
/** px: smaller maps tell nothing */
const LEAST_MAP = { width: 36, height: 18 }

/** Whether an offer has room for the map of its route. */
export function routeFits(offer: HTMLElement): boolean {
  if (!offer.clientHeight) return true
  const map = offer.querySelector<HTMLElement>('.po-map')
  if (map && (map.offsetWidth < LEAST_MAP.width || drawnHeight(map) < LEAST_MAP.height)) return false
  // Where the ride goes and how long it is must be read at once; what follows may scroll.
  const rows = Array.from(offer.querySelectorAll<HTMLElement>('.po-to, .po-all'))
  return rows.every(row => row.offsetTop + row.offsetHeight + FADES <= offer.firstElementChild!.clientHeight)
}

/** The phone may be scaled, and the page turned by a quarter: areas tell the scale all the same. */
function drawnHeight(map: HTMLElement): number {
  const { width, height } = map.getBoundingClientRect()
  return map.offsetHeight * Math.sqrt((width * height) / (map.offsetWidth * map.offsetHeight))
}
