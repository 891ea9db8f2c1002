// A date key is the integer yyyymmdd of the device's local calendar.

export const dateKey = (date: Date): number => date.getFullYear() * 10000 + (date.getMonth() + 1) * 100 + date.getDate()

export const todayKey = (): number => dateKey(new Date())

/** "1月5日" */
export const keyText = (key: number): string => `${Math.floor(key / 100) % 100}月${key % 100}日`

/** The month is not checked: keys of friends' challenges may come from elsewhere. */
export const validKey = (key: unknown): key is number =>
  typeof key === 'number' && key > 20200101 && key < 21000101 && key % 100 >= 1 && key % 100 <= 31
