// An English teacher, eager and always one tone wrong, with his Chinese in pinyin. He wants Lili's parents to like
// him.
import { gift, type Person } from '../../episodes'

/**
 * `by` names an earlier ride, counted from 0, and the keys beside it are the flags that close that
 * ride's answers; `else` covers the rest. After "Tea" on the second ride, the third opens its talk
 * with the tea that cost more than a bicycle. The reunion looks at ride 2 first and at ride 1 only
 * through its `else`: "honest" there and "cook" before give the weekly tomato and egg. Renaming a
 * flag or reordering rides therefore means changing each `by` that leans on it. Hours run up to
 * but not including the second number.
 */
export const leo: Person = {
  av: 'L',
  tail: '7734',
  col: '#2f8f83',
  sex: 'male',
  ageGroup: 'adult',
  look: 0,
  rides: 14,
  voice: 'en',
  story: [
    {
      dest: '外国语学校',
      km: [3, 6],
      h: [6.5, 11],
      memo: '外教去上课',
      greet: 'Ni hao, shifu! To school. I am the laoshi!',
      lines: [
        'Forty kids. All "fine, thank you, and you?"',
        'I ordered shuijiao. Or asked for a nap.',
        'Hot water fixes everything. I believe now.',
        'My girlfriend Lili grades my tones. C minus.',
        'The gate guard calls me Lao Li. I love it.',
      ],
      q: {
        q: 'My Zhongwen... zenmeyang? Be honest!',
        a: [
          ['Very good! 很棒', 6, 2, 'Nali nali! I waited all week for it.', 'kind'],
          ['多练 Practice', 5, 1, 'Homework from my shifu. Fair!', 'practice'],
          ['听不懂 Sorry', -2, 0, 'Ting bu dong! Hey, that is MY line.', 'tease'],
        ],
      },
      bye: 'Xiexie! Man zou! Or... man drive?',
      cmt: 'A+ for shifu. See me after class.',
    },
    {
      dest: '百货商场',
      km: [3, 6],
      h: [9, 21],
      memo: '给女友父母挑礼物',
      greet: "Shifu, help. I meet Lili's parents soon.",
      lines: [
        'I bought a nice clock. Lili screamed.',
        'No pears, no umbrellas. Who keeps this list?',
        'Her baba taught maths. He never smiles.',
        'They said "bring nothing". It is a trap.',
        'Shushu hao, ayi hao. Shushu hao, ayi hao.',
      ],
      q: {
        q: 'What liwu do I bring her baba and mama?',
        a: [
          ['茶叶 Tea', 6, 2, 'Cha! I am British. This I can do.', 'tea'],
          ['水果 Fruit', 5, 1, 'The big shiny box. No pears. Got it.', 'fruit'],
          ['做道菜 Cook', 4, 1, 'Brave. I know exactly one dish.', 'cook'],
        ],
      },
      bye: 'If I am not out by closing, send Lili.',
      cmt: 'Driver and life coach, one fare.',
    },
    {
      dest: '幸福里小区',
      km: [3, 6],
      label: '捧着见面礼',
      mul: 1.4,
      h: [16, 20],
      memo: '上门见家长',
      greet: 'Today is the day. Man yidian, I am shaking.',
      lines: [
        {
          by: '1',
          tea: 'This tea cost more than my bicycle.',
          fruit: 'Twelve apples, each in its own wee jumper.',
          cook: 'Tomato and egg, on my knees. Still warm!',
          else: 'I panicked and bought ten litres of oil.',
        },
        'Ma is mum. Ma is also horse. Pray for me.',
        'Third shirt today. I sweated through two.',
      ],
      q: {
        q: 'If her baba just stares, what do I do?',
        a: [
          ['说真心话 Be real', 6, 2, 'Wo ai Lili. Three words. I can.', 'honest'],
          ['多吃 Eat a lot', 5, 1, 'Finally, a test I have trained for.', 'food'],
          ['倒茶 Pour tea', 5, 1, 'Two hands, not too full. Hao!', 'tea'],
        ],
      },
      bye: 'Sixth floor. Someone is at the window. Oh no.',
      cmt: 'The gift survived. So far, so did I.',
    },
    {
      dest: '婚纱摄影店',
      km: [3, 6],
      memo: '订婚了',
      greet: 'Shifu! She said yes! Her baba said "en"!',
      lines: [
        {
          by: '2',
          honest: 'I said my three words. Her mama cried first.',
          food: 'Forty-one jiaozi. Ayi calls me son now.',
          tea: 'I poured nine cups. At ten, baba smiled.',
          else: 'I lost at chess. Baba was delighted.',
        },
        'Wedding photos BEFORE the wedding. Six outfits!',
      ],
      q: gift(
        30,
        'Xitang money! Come to the wedding, yes?',
        ['一定来 I will!', 'Table one, next to my nan!'],
        ['恭喜 Congrats', 'Tongxi tongxi! Did I say it right?'],
        ['不用 No no no', 'I know this game. I push three times.'],
      ),
      bye: 'Zaijian, shifu. It means see you AGAIN.',
      cmt: 'Best shifu in Zhongguo. I checked.',
    },
  ],
  reunion: {
    greet: 'Lao pengyou! We are picking up the album.',
    line: {
      by: '2',
      tea: 'Baba and I drink tea on Sundays. No words.',
      food: 'Five kilos heavier. Mama says too thin.',
      else: {
        by: '1',
        cook: 'They ask for my tomato and egg every week.',
        else: 'Lili moved my tones up to a B minus!',
      },
    },
    bye: 'Duo he re shui, shifu. I mean it.',
    cmt: 'Still top of my class.',
  },
  home: {
    none: 'I rent too. My fangdong brings me cabbages.',
    loan: 'Fangdai! Same sad face in every language.',
    paid: 'Paid off? Lihai! Do not tell my in-laws.',
    own: 'Your own jia! A roof with a pig. Best word.',
  },
}
