export interface HudTextProps {
  text: string
  /** Why fares are higher just now. */
  surge?: string
  weather?: { kind: 'rain' | 'storm' | 'snow'; text: string } | null
}

/** One line of the status bar, with what raises fares beside it. */
export const HudText = ({ text, surge, weather }: HudTextProps) => (
  <>
    {text}
    {surge && <i class="tag">{surge}</i>}
    {weather && <i class={`tag rain${weather.kind === 'storm' ? ' storm' : ''}`}>{weather.text}</i>}
  </>
)

export const RaceBanner = ({ text }: { text: string }) => (
  <>
    <b>起步较量</b>
    <span>{text}</span>
  </>
)
