// Resources of which a part can be freed early: a model that comes and goes within a visit is built inside a scope.
import type { BufferGeometry, Material, MeshLambertMaterial, Object3D } from 'three'
import { Resources } from '../../resources'

export interface ResourceScope {
  root: Object3D
  /** what is its alone, a skeleton too; and the keys of the materials that it shares */
  owned: Set<{ dispose(): void }>
  shared: Set<string>
  released: boolean
}

export class ScopedResources extends Resources {
  private scope: ResourceScope | null = null
  private readonly geometries = new Map<string, BufferGeometry>()
  /** `users` counts scopes. What was asked for outside any is `permanent`. */
  private readonly materials = new Map<string, { material: Material; users: number; permanent: boolean }>()

  override keep<T extends { dispose(): void }>(resource: T): T {
    this.scope?.owned.add(resource)
    return super.keep(resource)
  }

  sharedMaterial<M extends Material>(key: string, make: () => M): M {
    const entry = this.materials.get(key) ?? { material: super.keep(make()), users: 0, permanent: false }
    this.materials.set(key, entry)
    if (this.scope) this.scope.shared.add(key)
    else entry.permanent = true
    return entry.material as M
  }

  override mat(color: string): MeshLambertMaterial {
    return this.sharedMaterial(color, () => this.lit({ color }))
  }

  /** Made once, and no scope's own: others may be drawing it. */
  sharedGeometry(key: string, make: () => BufferGeometry): BufferGeometry {
    if (!this.geometries.has(key)) this.geometries.set(key, super.keep(make()))
    return this.geometries.get(key)!
  }

  /** All that is kept from here to `finishScope` belongs to the model under `root`. */
  beginScope(root: Object3D): ResourceScope {
    this.scope = { root, owned: new Set(), shared: new Set(), released: false }
    return this.scope
  }

  finishScope(scope: ResourceScope): ResourceScope {
    for (const key of scope.shared) this.materials.get(key)!.users++
    this.scope = null
    return scope
  }

  releaseScope(scope: ResourceScope): void {
    if (scope.released) return
    scope.released = true
    scope.root.removeFromParent().clear()
    for (const resource of scope.owned) this.free(resource)
    for (const key of scope.shared) {
      const entry = this.materials.get(key)
      if (!entry || --entry.users > 0 || entry.permanent) continue
      this.free(entry.material)
      this.materials.delete(key)
    }
  }

  override dispose(): void {
    super.dispose()
    this.geometries.clear()
    this.materials.clear()
  }
}
