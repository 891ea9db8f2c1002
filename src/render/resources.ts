// What a model or a scene has made for the graphics card, to be freed all at once.
import { MeshLambertMaterial } from 'three'

export class Resources {
  private readonly made = new Set<{ dispose(): void }>()
  private readonly colored = new Map<string, MeshLambertMaterial>()
  /** For everything that brings its colours in its vertices. */
  readonly plain = this.keep(new MeshLambertMaterial({ vertexColors: true }))

  keep<T extends { dispose(): void }>(resource: T): T {
    this.made.add(resource)
    return resource
  }

  /** One lit material for each colour. */
  mat(color: string): MeshLambertMaterial {
    if (!this.colored.has(color)) this.colored.set(color, this.keep(new MeshLambertMaterial({ color })))
    return this.colored.get(color)!
  }

  /** Before the rest, and only once. */
  protected free(resource: { dispose(): void }): void {
    if (this.made.delete(resource)) resource.dispose()
  }

  dispose(): void {
    for (const resource of this.made) resource.dispose()
    this.made.clear()
    this.colored.clear()
  }
}
