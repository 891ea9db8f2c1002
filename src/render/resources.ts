// What a model or a scene has made for the graphics card, to be freed all at once.
import { type Material, MeshLambertMaterial, type MeshLambertMaterialParameters } from 'three'

export class Resources {
  private readonly made = new Set<{ dispose(): void }>()
  private readonly colored = new Map<string, MeshLambertMaterial>()
  /** For everything that brings its colours in its vertices. */
  readonly plain: MeshLambertMaterial

  /** @param finish what the shaders of all lit materials get beside their colours */
  constructor(private readonly finish = <M extends Material>(material: M): M => material) {
    this.plain = this.keep(this.lit({ vertexColors: true }))
  }

  /** A new material, for the caller to keep. */
  lit(parameters: MeshLambertMaterialParameters): MeshLambertMaterial {
    return this.finish(new MeshLambertMaterial(parameters))
  }

  keep<T extends { dispose(): void }>(resource: T): T {
    this.made.add(resource)
    return resource
  }

  /** One lit material for each colour. */
  mat(color: string): MeshLambertMaterial {
    if (!this.colored.has(color)) this.colored.set(color, this.keep(this.lit({ color })))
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
