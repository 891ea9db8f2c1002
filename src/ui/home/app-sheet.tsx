import type { ComponentType } from 'preact'
import { AdBuffList } from '../adverts/list'
import type { Act } from '../kit/actions'
import { AppSheetFrame } from '../kit/modals/app-sheet'
import type { GarageSheet } from './models/garage-model'

export type Page = ComponentType<{ snapshot: unknown; onAction: Act; refresh?: boolean }>

/** What an App shows, by its id. */
const PAGES: Record<string, Page> = { adbuff: AdBuffList as Page }

/** A part that comes on demand brings its own. */
export const addPages = (pages: Record<string, Page>): void => void Object.assign(PAGES, pages)

/** The page of an App, over the home screen. */
export function GarageAppSheet({ snapshot, onAction }: { snapshot: GarageSheet; onAction: Act }) {
  const { id, title, sub, icon, refresh, content, disabled } = snapshot
  const Page = PAGES[id]
  return (
    <AppSheetFrame
      {...{ title, sub, icon, refresh, disabled }}
      app={id}
      closeLabel={id.endsWith('-install') ? '关闭' : undefined}
      onClose={() => onAction('app-close')}
    >
      {Page && <Page snapshot={content} refresh={refresh} onAction={onAction} />}
    </AppSheetFrame>
  )
}
