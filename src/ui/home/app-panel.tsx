/*
 * Draws the home screen's grid of buttons: first the apps, then the careers that can be switched
 * to. Labels, icons and flags arrive ready in the models, and nothing here keeps state. A press
 * leaves through onAction with the entry's own action name and the event.
 */
import '../kit/card.css'
import './app-panel.css'
import type { Act } from '../kit/actions'
import { AppIcon } from '../kit/pictures/app-icon'
import { TITLE } from './models/brands'
import type { AppEntry, CareerChoice, CareerNavigation } from './models/garage-model'

/** "VelmoraQuilmet" is two words, and so is "Oribel Dorrim". */
const words = (label: string): string[] =>
  label.startsWith(TITLE) ? [TITLE, label.slice(TITLE.length)].filter(Boolean) : label.split(' ')

function App({ app, disabled, onAction }: { app: AppEntry; disabled: boolean; onAction: Act }) {
  // A badge wins over a dot. With dot alone the mark is an empty element, so the aria-label has to
  // say that something is waiting.
  const { action, badge, dot, icon, id, label, name, sub, subWarn } = app
  return (
    <button
      type="button"
      class="home-app"
      data-act={action}
      aria-label={dot ? `${name}，有待处理` : name}
      disabled={disabled}
      onClick={event => onAction(action, event)}
    >
      <AppIcon app={id} icon={icon} lively={id === 'adbuff'} />
      {(badge || dot) && <i class={badge ? 'badge' : 'badge dot'}>{badge}</i>}
      <span>{label}</span>
      {sub && <small class={subWarn ? 'warn' : ''}>{sub}</small>}
    </button>
  )
}

function Career({ career, onAction }: { career: CareerChoice; onAction: Act }) {
  // hint has to be a string, if only an empty one: the aria-label puts it into a template, where
  // undefined would be read out as a word.
  const { action, disabled, hint, icon, id, label, locked, uninstalled } = career
  // A hint takes the place of the "not installed" note. With neither, note is falsy and no small
  // line is drawn.
  const note = hint || (uninstalled && '未安装')
  return (
    <button
      type="button"
      class={`home-app career ${uninstalled ? 'uninstalled' : ''} ${locked ? 'locked' : ''}`}
      data-act={action}
      aria-label={`切换到${label}${hint && `，${hint}`}`}
      disabled={disabled}
      onClick={event => onAction(action, event)}
    >
      <AppIcon app={`${id}-app`} icon={icon} />
      {words(label).map(word => (
        <span key={word}>{word}</span>
      ))}
      {note && <small>{note}</small>}
    </button>
  )
}

const CareerSwitcher = ({ model, onAction }: { model: CareerNavigation; onAction: Act }) => (
  <>
    {model.alternatives.map(career => (
      <Career key={career.id} career={career} onAction={onAction} />
    ))}
  </>
)

interface Props {
  apps: readonly AppEntry[]
  navigation: CareerNavigation
  onAction: Act
}

/** How many Apps stand side by side when they fill two rows evenly, and when three. */
const evenRows = (count: number) => ({ '--in-two': Math.ceil(count / 2), '--in-three': Math.ceil(count / 3) })

/**
 * Careers share the grid with apps, so both are counted: 5 apps and 2 alternatives make 7, giving
 * --in-two 4 and --in-three 3. While a navigation is pending the apps are disabled here, whereas a
 * career follows its own disabled flag.
 */
export const AppPanel = ({ apps, navigation, onAction }: Props) => (
  <section class="card home-apps" aria-label="App" style={evenRows(apps.length + navigation.alternatives.length)}>
    {apps.map(app => (
      <App key={app.id} app={app} disabled={navigation.pending} onAction={onAction} />
    ))}
    <CareerSwitcher model={navigation} onAction={onAction} />
  </section>
)
