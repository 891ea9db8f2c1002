import './app-icon.css'
import { StaticArt } from './static-art'

interface AppIconProps {
  /** Picks the colours of the plate: the id of an App, a career or a sheet. */
  app: string
  /** The finished picture from the icon table. */
  icon?: string
  /** Lets the picture play its small movement, where it has one. */
  lively?: boolean
}

/** A colour icon on its rounded plate; `--icon` sets its size. */
export const AppIcon = ({ app, icon, lively }: AppIconProps) => (
  <span class={`app-icon a-${app} ${lively ? 'lively' : ''}`}>
    <StaticArt markup={icon} />
  </span>
)
