// The page of the stages: /tools/stage.html lists them, /tools/stage.html?NAME shows one.
import '../src/ui/base.css'
import { stages } from './stages'

const host = document.querySelector<HTMLElement>('#stage')!
/**
 * The query without its question mark is the key: `?abc` looks up `abc`. An unknown name finds
 * nothing and falls through to the list.
 */
const load = stages[location.search.slice(1)]
if (load) {
  load().then(async stage => {
    await stage.default(host)
    // Set only after the stage's own promise settles, so a stage that throws never marks the page.
    document.body.dataset.ready = ''
  })
} else {
  for (const name of Object.keys(stages)) {
    const link = document.createElement('a')
    link.href = `?${name}`
    link.textContent = name
    link.style.cssText = 'display: block; padding: var(--s-3); color: var(--accent)'
    host.append(link)
  }
}
