// Reading at home: each chapter, and the day on which a big wish came true, is saved as read before it opens.
import type { FamilyRecord } from '../../record'
import { readDad, readDog, readStory } from '../../stories/stories'
import { readBig } from '../../wishes/big-wishes'
import type { Handlers, HomeDesk } from './desk'

/** Kind and label of the transaction that reads a chapter, and what a driver on the road is told instead. */
const READING = {
  story: ['home-story', '保存家里的故事', '返回首页后再看家里的故事'],
  dad: ['dad-story', '保存爸的车本', '返回首页后再翻爸的车本'],
  dog: ['dog-story', '保存年糕的故事', '返回首页后再看年糕的故事'],
} as const

export function storyActs(desk: HomeDesk): Handlers {
  const { game, page } = desk

  function read(story: keyof typeof READING, turnPage: (family: FamilyRecord, app?: string) => unknown) {
    const [kind, label, notNow] = READING[story]
    if (desk.driving()) return desk.tell(notNow)
    const followFocus = page.followReader(story)
    return desk.transact(
      kind,
      label,
      ({ career }) => turnPage(career.fam, career.homeApp),
      () => {
        desk.unfold(story)
        game.cockpit.renderKeeps()
        followFocus()
      },
    )
  }

  return {
    'home-story-read'(argument) {
      const [id, chapter] = argument.split(':')
      return read('story', (family, app) => readStory(family, id!, Number(chapter), app))
    },
    'home-dad-read': chapter => read('dad', (family, app) => readDad(family, Number(chapter), app)),
    'home-dog-read': chapter => read('dog', (family, app) => readDog(family, Number(chapter), app)),

    'home-big-read'(id) {
      if (desk.driving()) return desk.tell('返回首页后再看')
      return desk.transact(
        'big-wish',
        '保存心愿的那一天',
        ({ career }) => readBig(career.fam, id),
        () => {
          desk.render()
          game.cockpit.toast('收进家庭相册了', 'good')
          page.lead(`[data-album="wish-${id}"] summary`, 'center')
        },
      )
    },
  }
}
