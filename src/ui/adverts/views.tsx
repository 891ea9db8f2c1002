// What of the blessings lies on the page itself: the sheet over the pause, and the badge beside the clock.
import { render } from 'preact'
import type { Act } from '../kit/actions'
import { AppSheetFrame } from '../kit/modals/app-sheet'
import { createMount } from '../kit/mount'
import { AdBuffHud } from './badge'
import { AdBuffList } from './list'
import type { BuffBadgeModel, BuffSheetModel } from './models/buffs'

/**
 * While a save runs, `busy` reaches the frame as `disabled`, and the model leaves the close action
 * out of its list as well.
 */
export function AdBuffSheet({ model, onAction }: { model: BuffSheetModel; onAction: Act }) {
  const { busy, icon, sub, title } = model
  return (
    <AppSheetFrame
      app="adbuff"
      title={title}
      sub={sub}
      icon={icon}
      dialog
      disabled={busy}
      closeLabel="返回"
      closeAction="adbuff-close"
      backLabel="返回暂停菜单"
      onClose={() => onAction('adbuff-close')}
    >
      <AdBuffList snapshot={model} onAction={onAction} />
    </AppSheetFrame>
  )
}

const mountOn = createMount<BuffSheetModel>({
  keep: true,
  draw: (model, { act }) => <AdBuffSheet model={model} onAction={act} />,
})

export interface AdBuffSheetView {
  /** Null closes it. */
  update(model: BuffSheetModel | null): void
  shown(): boolean
  hide(): void
}

/**
 * Binds the sheet to a host that is shown and hidden along with the mount. Nothing is drawn here
 * until the first update.
 */
export function mountAdBuffSheet(host: HTMLElement, options: { onAction(action: string): void }): AdBuffSheetView {
  const mount = mountOn(host, options)
  const sheet: AdBuffSheetView = {
    update(model) {
      if (!model) return sheet.hide()
      host.classList.remove('hidden')
      mount.show(model)
    },
    shown: mount.isOpen,
    // The mount and the class change together: shown() asks the mount alone, so a host hidden just
    // by its class would still count as open.
    hide() {
      mount.hide()
      host.classList.add('hidden')
    },
  }
  return sheet
}

/**
 * With a null model Preact renders null into the host, which removes a badge drawn before. Further
 * calls with a model update the same tree, so the button stays in place while its pictures change.
 */
export const renderAdBuffHud = (host: HTMLElement | null, model: BuffBadgeModel | null, onAction: Act): void => {
  if (host) render(model && <AdBuffHud model={model} onAction={onAction} />, host)
}
