// What stays of the wishes: the card of a great day, the keepsakes in the car, and the album.
import './memories.css'
import type { Act } from '../../../ui/kit/actions'
import { Button } from '../../../ui/kit/button'
import { StaticArt } from '../../../ui/kit/static-art'
import type { AlbumEntry } from '../../wishes/album'
import type { LivedIn } from '../home-snapshot'
import { HomePhoto, usePictures } from '../photo'
import type { PictureKey } from '../pictures'

/**
 * The text itself is the key, so the lines of one entry must differ from each other.
 */
const paragraphs = (lines: readonly string[]) => lines.map(line => <p key={line}>{line}</p>)

/**
 * The card's `id` ties the section to its heading and also ends the action, so the button files
 * this very moment. Whether it may be pressed, and why not, is settled in the model.
 */
export function HomeBigMoment({ card, onAction }: { card: LivedIn['big'][number]; onAction: Act }) {
  const { id, title, wish, lines, photo, disabled, why } = card
  return (
    <section class="family-paper big-moment" aria-labelledby={`home-big-${id}`}>
      <HomePhoto id={photo} label={title} />
      <div>
        <h2 id={`home-big-${id}`}>
          {title} <small>{wish}</small>
        </h2>
        {paragraphs(lines)}
        <Button class="primary" action={`home-big-read:${id}`} disabled={disabled} why={why} onAction={onAction}>
          收进相册
        </Button>
      </div>
    </section>
  )
}

/**
 * A keepsake without `art` still shows its name, with a question mark in place of the drawing.
 */
export const HomeKeepsakes = ({ keeps }: Pick<LivedIn, 'keeps'>) => (
  <section class="home-card keepsake-card">
    <h2>车里的纪念</h2>
    <ul>
      {keeps.map(({ id, art, name }) => (
        <li key={id}>
          <div class={art ? '' : 'missing'}>{art ? <StaticArt markup={art} /> : '？'}</div>
          {name}
        </li>
      ))}
    </ul>
    <p class="note">摆在仪表台上，开车的时候就能看到。</p>
  </section>
)

/**
 * An entry with `lines` can be unfolded, and its caption says so by adding a suffix to `text`.
 */
const Caption = ({ item: { kind, title, text, lines } }: { item: AlbumEntry }) => (
  <span class="album-caption">
    <small>{kind}</small>
    <b>{title}</b>
    {lines ? `${text} · 那一天` : text}
  </span>
)

/**
 * Entries with `lines` become a `details` element with the photo and caption as its summary; the
 * others are plain blocks. The order is that of `items`.
 */
export function HomeAlbum({ items, dogPhoto }: { items: AlbumEntry[]; dogPhoto: PictureKey }) {
  // Only `picture` is taken, so a print that fails leaves its caption alone, whereas `HomePhoto`
  // puts a text in the photo's place.
  const { picture } = usePictures()
  /** Photos that are files of their own. */
  const prints: Record<string, PictureKey> = { dad: 'dad-photo', dog: dogPhoto }
  // An entry's own `photo` comes first. Without one, the id is looked up in `prints`: `dad` gives
  // `dad-photo`, while an id that is not there gives no picture.
  const photoOf = ({ id, photo, title }: AlbumEntry) =>
    photo ? <HomePhoto id={photo} label={title} /> : prints[id] && picture({ of: prints[id], alt: title })
  return (
    <section class="home-card home-album">
      <header>
        <h2>家庭相册</h2>
        {items.length > 0 && <small>{items.length} 张</small>}
      </header>
      {!items.length && <p class="note">讲完家里的故事、实现大一点的心愿、熟客讲完他们的故事，都会收进这里。</p>}
      <div class="album-entries">
        {items.map(item =>
          item.lines ? (
            <details key={item.id} class="family-paper" data-album={item.id}>
              <summary>
                {photoOf(item)}
                <Caption item={item} />
              </summary>
              {paragraphs(item.lines)}
            </details>
          ) : (
            <div key={item.id} class="family-paper" data-album={item.id}>
              {photoOf(item)}
              <Caption item={item} />
            </div>
          ),
        )}
      </div>
    </section>
  )
}
