/** An element that is always on the page: `index.html` has it, or the driving screen, which is drawn once. */
export const element = <Kind extends HTMLElement = HTMLElement>(id: string) => document.getElementById(id) as Kind
