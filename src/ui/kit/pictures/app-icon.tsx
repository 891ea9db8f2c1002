import './app-icon.css'
import type { VNode } from 'preact'
import { StaticArt } from '../static-art'

interface AppIconProps {
  /** Picks the colours of the plate: the id of an App, a career or a sheet. */
  app: string
  /** The finished picture from the icon table, or a drawing of the caller's. */
  icon?: string | VNode
  /** Lets the picture play its small movement, where it has one. */
  lively?: boolean
}

/** A colour icon on its rounded plate; `--icon` sets its size. */
export const AppIcon = ({ app, icon, lively }: AppIconProps) => (
  <span class={`app-icon a-${app} ${lively ? 'lively' : ''}`}>
    {typeof icon === 'object' ? icon : <StaticArt markup={icon} />}
  </span>
)
