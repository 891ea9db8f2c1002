import './setup.css'
import { useRef } from 'preact/hooks'
import type { Act } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import type { Who } from '../households'
import { PET_DEFAULT, PET_MAX } from '../text'
import type { Setup } from './home-snapshot'
import { HomePhoto } from './photo'

const GENDERS = { ba: '男', ma: '女' }
/** The key code of every key that an input method keeps to itself; some tell it in no other way. */
const COMPOSING = 229

export const GenderChoice = ({ who, disabled, onAction }: { who: Who; disabled?: boolean; onAction: Act }) => (
  // biome-ignore lint/a11y/useSemanticElements: old browsers can't lay out a fieldset as a row
  <div class="gender-choice" role="group" aria-label="玩家性别">
    我是
    {Object.entries(GENDERS).map(([id, name]) => (
      <Button key={id} action={`who:${id}`} aria-pressed={id === who} disabled={disabled} onAction={onAction}>
        {name}
      </Button>
    ))}
  </div>
)

/** The first visit: who the player is, and who waits for him. */
export function FamilySetup({ setup, onAction }: { setup: Setup; onAction: Act }) {
  const { who, choices, selected, petNaming, startLabel } = setup
  // The field keeps its text itself: writing into it would cut pinyin short.
  const typed = useRef(PET_DEFAULT)
  const start = () => onAction('born', petNaming ? { petName: typed.current } : undefined)
  return (
    <div class="family-setup">
      <div class="setup-welcome">
        <p class="note">欢迎使用</p>
        <h2>《重生之我是Velmora》APP</h2>
        <p>请选择你的家庭背景</p>
        <GenderChoice who={who} onAction={onAction} />
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: as above */}
      <div class="setup-choices" role="group" aria-label="家庭背景">
        {choices.map(({ id, name, born, selected }) => (
          <Button key={id} action={`pick:${id}`} aria-pressed={selected} onAction={onAction}>
            <HomePhoto id={id === 'folks' ? 'reno' : `home-${id}`} />
            <span>
              <b>{name}</b>
              <small class="note">{born}</small>
            </span>
          </Button>
        ))}
      </div>
      <div class="setup-start">
        {petNaming && (
          <label>
            给狗狗起个名字
            <input
              type="text"
              defaultValue={typed.current}
              maxLength={PET_MAX}
              placeholder={PET_DEFAULT}
              autocomplete="off"
              enterkeyhint="done"
              onInput={({ currentTarget }) => {
                typed.current = currentTarget.value
              }}
              onKeyDown={({ key, isComposing, keyCode }) => {
                if (key === 'Enter' && !isComposing && keyCode !== COMPOSING) start()
              }}
            />
            <small class="note">
              最多 {PET_MAX} 个字，不填就叫{PET_DEFAULT}
            </small>
          </label>
        )}
        <Button class="primary" action="born" disabled={!selected} why="先选一个家庭背景" onAction={start}>
          {startLabel}
        </Button>
        <p class="note">以后想换，可在「我的家 → 其他设置」中点「我要重生」。</p>
      </div>
    </div>
  )
}
