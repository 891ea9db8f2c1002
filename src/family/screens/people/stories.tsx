/*
 * Draws the story cards of the household, the dog and the dad. The three exported components each
 * hand their model to one shared card, which decides from `chapter`, `ready` and `open` which
 * count, buttons and unfolded chapters appear. No story state is kept here: the buttons carry an
 * action string and `onAction`, and the cards show whatever the model then says. The dog and dad
 * cards also draw single pictures through `usePictures`, and a failed load turns into the footer
 * note.
 */
import './stories.css'
import type { ComponentChildren } from 'preact'
import type { Act } from '../../../ui/kit/actions'
import { Button } from '../../../ui/kit/button'
import { DOG_CHAPTERS } from '../../stories/story-texts'
import type { LivedIn } from '../home-snapshot'
import { HomePhoto, usePictures } from '../photo'
import { homePriceText } from '../rooms/rooms'

/**
 * The fields that the card reads, picked from the dad's model. The household's and the dog's
 * models must fit the same shape; the dog card sets `total` itself.
 */
type Told = 'title' | 'hint' | 'chapter' | 'total' | 'ready' | 'nextTitle' | 'chapters' | 'open' | 'disabled' | 'why'

interface StoryCardProps {
  id: 'story' | 'dog' | 'dad'
  model: Pick<LivedIn['dad'], Told>
  /** what stands before the chapter in the action that reads it */
  read: string
  /**
   * Left out, the count shows once a chapter is read. An explicit false hides it even then,
   * because `??` falls back only on null or undefined.
   */
  showProgress?: boolean
  portrait?: ComponentChildren
  /** closes the unfolded chapters */
  photo?: ComponentChildren
  /**
   * May be false, as `anyLost && …` gives; then no paragraph is drawn.
   */
  footer?: ComponentChildren
  /** above the buttons */
  children?: ComponentChildren
  onAction: Act
}

/**
 * The read button joins `read` and `chapter`: `home-dad-read` at chapter 2 sends
 * `home-dad-read:2`. Among the unfolded chapters, the one whose id equals `chapter` starts open.
 * Inside that loop `id` and `title` are the chapter's, not the card's.
 */
function StoryCard({ id, model, read, portrait, photo, footer, children, onAction, ...card }: StoryCardProps) {
  const { title, hint, chapter, total, ready, nextTitle, chapters, open, disabled, why } = model
  // With `chapter` at 0 the toggle and the chapters stay hidden, even if `open` is true.
  const begun = chapter > 0
  return (
    <section class="home-card story-card" data-story={id} aria-labelledby={`home-${id}-title`}>
      <div class="story-intro">
        {portrait}
        <div>
          <header>
            <h2 id={`home-${id}-title`}>{title}</h2>
            {(card.showProgress ?? begun) && (
              <small>
                已读 {chapter} / {total} 段故事
              </small>
            )}
          </header>
          <p class="note">{hint}</p>
        </div>
      </div>
      {children}
      {(ready || begun) && (
        <div class="home-buttons">
          {ready && (
            <Button class="primary" action={`${read}:${chapter}`} disabled={disabled} why={why} onAction={onAction}>
              读故事 · {nextTitle}
            </Button>
          )}
          {begun && (
            <Button action={`home-${id}-toggle`} aria-expanded={open} onAction={onAction}>
              {open ? '收起故事' : '回看故事'}
            </Button>
          )}
        </div>
      )}
      {open && begun && (
        <div class="family-paper">
          {chapters.map(({ id, title, lines }) => (
            <details key={id} open={id === chapter}>
              <summary>{title}</summary>
              {lines.map(line => (
                <p key={line}>{line}</p>
              ))}
            </details>
          ))}
          {photo}
        </div>
      )}
      {footer && <p class="note">{footer}</p>}
    </section>
  )
}

/**
 * The test works because callers pass the result of calling `picture`, which is null once the
 * image has failed. A component element would be truthy even if it drew nothing, and would leave
 * an empty frame with a caption.
 */
const Print = ({ caption, children }: { caption: string; children: ComponentChildren }) =>
  children ? (
    <figure class="home-photo">
      {children}
      <figcaption>{caption}</figcaption>
    </figure>
  ) : null

/** The story of the household itself. */
export const HomeStory = ({ model, onAction }: { model: NonNullable<LivedIn['story']>; onAction: Act }) => (
  <StoryCard id="story" model={model} read={`home-story-read:${model.id}`} onAction={onAction}>
    {model.photo && <HomePhoto id={model.photo} label={model.title} />}
  </StoryCard>
)

export function HomeDogStory({ model, onAction }: { model: LivedIn['dog']; onAction: Act }) {
  const { picture, anyLost } = usePictures()
  // `homePriceText` divides by 10, so `price` is multiplied by 10 first: 3000 becomes 30000 and is
  // shown as ¥3,000.
  const { owned, pose, photo, photoKey, price, canAdopt, adoptWhy, disabled } = model
  return (
    <StoryCard
      id="dog"
      model={{ ...model, total: DOG_CHAPTERS.length }}
      read="home-dog-read"
      showProgress={owned}
      portrait={owned && picture({ of: `dog-${pose}`, alt: '年糕，一只奶油色垂耳小狗' })}
      photo={
        <Print caption="年糕的合照 · 家里和车上都留了一张">
          {photo && picture({ of: photoKey, alt: '家人与年糕的纪念合照' })}
        </Print>
      }
      footer={anyLost && '年糕的图片暂未加载，故事和领养进度仍保留。'}
      onAction={onAction}
    >
      {!owned && (
        <>
          <Button
            class="primary"
            action="wish:dog"
            disabled={!canAdopt}
            why={adoptWhy || '现在还不能领养'}
            onAction={onAction}
          >
            领养年糕 · {homePriceText(price * 10)}
          </Button>
          <p class="note">费用用于领养准备、体检和用品{canAdopt || disabled ? '。' : '，存款足够后即可领养。'}</p>
        </>
      )}
    </StoryCard>
  )
}

export function HomeDadStory({ model, onAction }: { model: LivedIn['dad']; onAction: Act }) {
  // The list of lost pictures belongs to this card alone, so a dog picture that fails doesn't
  // bring up the note here.
  const { picture, anyLost } = usePictures()
  return (
    <StoryCard
      id="dad"
      model={model}
      read="home-dad-read"
      photo={
        <Print caption="车本里夹着的老照片">
          {model.photo && picture({ of: 'dad-photo', alt: '年轻时的爸站在大货车旁的老照片' })}
        </Print>
      }
      footer={anyLost && '老照片暂未加载，故事进度仍保留。'}
      onAction={onAction}
    />
  )
}
