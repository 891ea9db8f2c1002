// A note in the page, where the host can't post it: the player may keep its card.
import './preview.css'
import { render } from 'preact'
import { Button } from '../../ui/kit/button'
import { ModalDialog } from '../../ui/kit/modals/modal-dialog'
import type { NoteRequest } from '../posting'

/**
 * The heading of the dialog, then the verb that the hint puts into its sentence.
 */
const WORDS = { note: ['发笔记预览', '发笔记'], comment: ['评论预览', '去评论区发'] }

export type PreviewKind = keyof typeof WORDS

function Preview({ title, text, image, kind, onClose }: NoteRequest & { kind: PreviewKind; onClose(): void }) {
  const [heading, verb] = WORDS[kind]
  return (
    <ModalDialog
      class="note-preview"
      title={heading}
      titleId="note-preview-title"
      initialFocus=".btn"
      onClose={onClose}
      actions={
        <Button action="close" onAction={onClose}>
          关闭
        </Button>
      }
    >
      <p class="note-hint">{`在当前平台打开才能直接${verb}。海报可以长按保存。`}</p>
      <img src={image} alt="笔记海报" />
      <div class="note-words">
        <b>{title}</b>
        <p>{text}</p>
      </div>
    </ModalDialog>
  )
}

/**
 * The dialog gets a div of its own in #app, or in the body where there is none. It is rendered
 * before this returns, since a promise runs its executor at once; the caller can wait for closed
 * to learn that it is gone.
 */
export function showPreview(note: NoteRequest, kind: PreviewKind): { preview: true; closed: Promise<void> } {
  const host = (document.getElementById('app') ?? document.body).appendChild(document.createElement('div'))
  const closed = new Promise<void>(resolve => {
    const close = () => {
      // Unmounts the tree so that its clean-ups run; removing the div alone wouldn't do that.
      render(null, host)
      host.remove()
      resolve()
    }
    render(<Preview {...note} kind={kind} onClose={close} />, host)
  })
  return { preview: true, closed }
}
