/*
 * Draws the chat from lines that are already worded and ordered, cut off at the limit of the
 * snapshot, or a greeting if there are none. It holds no state: its buttons send actions, and the
 * next snapshot brings the new limit.
 */
import './chat.css'
import { Fragment } from 'preact'
import { Avatar } from '../../../ui/family/avatar'
import type { Act } from '../../../ui/kit/actions'
import { Button } from '../../../ui/kit/button'
import type { SpokenLine } from '../../text'
import { FIRST_MESSAGES, type LivedIn } from '../home-snapshot'

/** Without anybody to speak first, an empty chat only says what will come. */
type Chat = Omit<LivedIn['chat'], 'emptyFrom'> & { emptyFrom: SpokenLine | null }

/**
 * The greeting of an empty chat passes no label, which leaves the small text blank.
 */
const Bubble = ({ line, label }: { line: SpokenLine; label?: string }) => (
  <div class="chat-line">
    <Avatar who={line.who} avatar={line.avatar} />
    <div>
      <b>{line.name}</b> <small>{label}</small>
      <p>{line.text}</p>
    </div>
  </div>
)

/** What the family wrote in all careers, the newest first. */
export function HomeFamilyChat({ chat, onAction }: { chat: Chat; onAction: Act }) {
  // The heading for old messages appears where a legacy line follows one that is not, and also
  // when the very first line is legacy, since nothing stands before it. At a limit of 20 out of 33
  // both buttons show, at 33 only the one that collapses.
  const { messages, limit, emptyFrom, emptyText } = chat
  return (
    <section class="home-card family-chat">
      <header>
        <h2>家人群</h2>
        <small>一个共同的家</small>
      </header>
      {!messages.length && (
        <>
          {emptyFrom && <Bubble line={emptyFrom} />}
          <p class="note">{emptyFrom ? emptyText : '出车之后，家里会聊起你的近况。'}</p>
        </>
      )}
      {messages.slice(0, limit).map((line, i) => (
        <Fragment key={line.key}>
          {line.legacy && !messages[i - 1]?.legacy && <h3>以往消息</h3>}
          <Bubble line={line} label={line.legacy ? `第 ${line.week} 周 · ${line.source}` : line.source} />
        </Fragment>
      ))}
      <div class="home-buttons">
        {limit < messages.length && (
          <Button class="quiet" action="home-chat-more" onAction={onAction}>
            查看更多消息
          </Button>
        )}
        {limit > FIRST_MESSAGES && (
          <Button class="quiet" action="home-chat-collapse" onAction={onAction}>
            收起消息
          </Button>
        )}
      </div>
    </section>
  )
}
