// Shows screens and their pieces with made-up contents. To add some, lay a NAME.stage.tsx beside them:
//
//   export default gallery({ 'an empty phone': <Frame><Phone snapshot={…} /></Frame>, … })
//
// tools/stage.html?NAME shows it; `#color`, `#turned` and `#color,turned` choose the theme and turn the page.
import './gallery.css'
import { type ComponentChildren, render } from 'preact'

const VARIANTS = { 'black and gold': '', 'blue and orange': 'color', turned: 'turned', 'blue, turned': 'color,turned' }

type Pieces = Record<string, ComponentChildren>

/** A phone's screen, for what fills one. */
export const Frame = ({ land, children }: { land?: boolean; children: ComponentChildren }) => (
  <div class={`frame ${land ? 'land' : ''}`}>{children}</div>
)

const Gallery = ({ pieces, variant }: { pieces: Pieces; variant: string }) => (
  <div
    id="app"
    class={`gallery ${variant.includes('color') ? 't-color' : ''} ${variant.includes('turned') ? 'turned' : ''}`}
  >
    <nav>
      {Object.entries(VARIANTS).map(([name, hash]) => (
        <button
          type="button"
          key={name}
          onClick={() => {
            location.hash = hash
          }}
        >
          {name}
        </button>
      ))}
    </nav>
    <div class="pieces">
      {Object.entries(pieces).map(([name, piece]) => (
        <figure key={name}>
          <figcaption>{name}</figcaption>
          {piece}
        </figure>
      ))}
    </div>
  </div>
)

export const gallery = (pieces: Pieces) => (host: HTMLElement) => {
  // The game's pictures lie beside the game's page, one folder up.
  const base = document.createElement('base')
  base.href = new URL('..', location.href).href
  document.head.append(base)
  const draw = () => render(<Gallery pieces={pieces} variant={location.hash} />, host)
  window.addEventListener('hashchange', draw)
  draw()
}
