// The one channel that this page is built for: the build puts another's adapter in this place (`build/edition.ts`).
export { createChannel } from './oxa/adapter'
