/** Vector art that the game itself put together (icons, medals, maps); never text from outside. */
export function StaticArt({ markup = '' }: { markup?: string }) {
  return markup ? <span style="display: contents" dangerouslySetInnerHTML={{ __html: markup }} /> : null
}
