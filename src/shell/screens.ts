// One screen is on the page at a time; under all of them lies the driving screen.

export interface Screens {
  show(id: string, on: boolean): void
  /** Shows one screen and hides all others. */
  showOnly(id: string): void
}

export const createScreens = (find: (id: string) => HTMLElement | null, all: () => Iterable<Element>): Screens => ({
  show(id, on) {
    find(id)?.classList.toggle('hidden', !on)
  },
  showOnly(id) {
    for (const screen of all()) screen.classList.toggle('hidden', screen.id !== id)
  },
})
