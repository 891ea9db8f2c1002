// The shapes that the e-bike is made of, and a batch that joins them. Each is a new list of triangles around the origin.
import { BoxGeometry, type BufferGeometry, type Material, Mesh, type Object3D, Quaternion, Vector3 } from 'three'
import { clamp } from '../../../core/math'
import { Buf, drawn, ID, lin, mixc, unit, type Vec3, WHITE } from '../../geometry'
import type { Resources } from '../../resources'
import { ring } from '../people/head'
import { fan } from '../people/limbs'
import {
  drawPersonSurface,
  type Face,
  minus,
  type PersonSurface,
  personSurface,
  reversed,
  withNormals,
} from '../people/surface'

export const cubeGeometry = (w: number, h: number, d: number): BufferGeometry => new BoxGeometry(w, h, d).toNonIndexed()

/** A closed cylinder about the x axis. */
export const wheelGeometry = (r: number, width: number, sides = 20): BufferGeometry =>
  drawn(B => {
    const [left, right] = [-1, 1].map(s =>
      ring(sides, (a): Vec3 => [(s * width) / 2, Math.cos(a) * r, Math.sin(a) * r]),
    )
    left.forEach((point, i) => {
      const k = (i + 1) % sides
      B.quad(point, left[k], right[k], right[i], [0, point[1], point[2]], WHITE)
    })
    fan(B, left, [-1, 0, 0], WHITE)
    fan(B, right, [1, 0, 0], WHITE)
  }, '')

/** The axis that two faces of a box look along, and the two that they span. */
// biome-ignore format: a table
const FACES = [[2, 0, 1], [0, 2, 1], [1, 0, 2]]
const CELL = [0, 1, 6, 0, 6, 5]

/** A box with round edges; the middle of each face stands out by `bulge`. */
export function paddedBoxGeometry(w: number, h: number, d: number, radius: number, bulge = 0): BufferGeometry {
  const half = [w / 2, h / 2, d / 2]
  const r = Math.min(radius, ...half)
  const sample = (axis: number, i: number) => [-half[axis], r - half[axis], 0, half[axis] - r, half[axis]][i]
  return drawn(B => {
    for (const [axis, u, v] of FACES) {
      for (const sign of [1, -1]) {
        const points = Array.from({ length: 25 }, (_, i) => {
          const flat: [number, number, number] = [0, 0, 0]
          flat[axis] = sign * half[axis]
          flat[u] = sample(u, i % 5)
          flat[v] = sample(v, Math.floor(i / 5))
          const core = flat.map((value, k) => clamp(value, r - half[k], half[k] - r)) as typeof flat
          const normal = unit(minus(flat, core))
          const place = core.map((value, k) => value + r * normal[k]) as typeof flat
          const [across, up] = [flat[u] / half[u], flat[v] / half[v]]
          place[axis] += sign * bulge * (1 - Math.abs(across)) * (1 - Math.abs(up))
          return () => B.v(place, normal, WHITE, null, (across + 1) / 2, (up + 1) / 2)
        })
        const corners = (axis === 2) === sign > 0 ? CELL : [...CELL].reverse()
        for (let cell = 0; cell < 19; cell++) if (cell % 5 < 4) for (const corner of corners) points[cell + corner]()
      }
    }
  }, 't')
}

const smooth = (surface: PersonSurface): BufferGeometry => drawn(B => drawPersonSurface(B, ID, surface, WHITE), '')

/** x and radius in turn, clockwise */
export type Profile = readonly number[]

/** A profile turned about the x axis: from straight up towards +z, and all round unless told otherwise. */
export function axleProfileGeometry(profile: Profile, sides: number, start = 0, end = 2 * Math.PI): BufferGeometry {
  const count = profile.length / 2
  const grid = Array.from({ length: sides + 1 }, (_, k) => {
    const a = start + ((end - start) * k) / sides
    return Array.from({ length: count }, (_, j): Vec3 => {
      const radius = profile[2 * j + 1]
      return [profile[2 * j], Math.cos(a) * radius, Math.sin(a) * radius]
    })
  })
  const isClosed = end - start > 2 * Math.PI - 0.001
  const { p, faces } = reversed(personSurface(grid, true, !isClosed))
  // All round, the last ring is the first: no seam shows.
  const joined = (i: number) => (isClosed ? i % (sides * count) : i)
  return smooth(withNormals({ p, faces: faces.map(([a, b, c]): Face => [joined(a), joined(b), joined(c)]) }))
}

/** A rectangle with round corners, from +x over +y; `steps` pieces make a corner. */
export const roundedOutline = (halfX: number, halfY: number, r: number, steps: number): [x: number, y: number][] =>
  [0, 1, 2, 3].flatMap(k =>
    Array.from({ length: steps + 1 }, (_, j): [number, number] => {
      const a = ((k + j / steps) * Math.PI) / 2
      return [(k % 3 ? -1 : 1) * (halfX - r) + Math.cos(a) * r, (k < 2 ? 1 : -1) * (halfY - r) + Math.sin(a) * r]
    }),
  )

export type Section = readonly [y: number, forward: number, halfWidth: number, halfDepth: number]

/** A smooth body through its sections, from below. */
export function fairingGeometry(sections: readonly Section[]): BufferGeometry {
  const grid = sections.map(([y, forward, w, d]) =>
    roundedOutline(w, d, 0.4 * Math.min(w, d), 2).map(([x, z]): Vec3 => [x, y, forward + z]),
  )
  return smooth(reversed(personSurface(grid)))
}

export const X = new Vector3(1, 0, 0)
export const Y = new Vector3(0, 1, 0)
export const ORIGIN: Vec3 = [0, 0, 0]

export const turn = (axis: Vector3, angle: number): Quaternion => new Quaternion().setFromAxisAngle(axis, angle)
/** Lays `axis` along the way from `a` to `b`. */
export const towards = (a: Vec3, b: Vec3, axis = X): Quaternion =>
  new Quaternion().setFromUnitVectors(axis, new Vector3(...unit(minus(b, a))))
export const between = (a: Vec3, b: Vec3): number => Math.hypot(...minus(b, a))

/** A plain colour, or a material of its own. */
export type Finish = string | Material

/** Joins the shapes of one stiff part: one draw for all its plain colours, and one for each material. */
export class ModelBatch {
  private readonly buffers = new Map<Material, Buf>()

  constructor(
    private readonly resources: Resources,
    private readonly root: Object3D,
  ) {}

  append(shape: BufferGeometry, [x, y, z]: Vec3, finish: Finish, q?: Quaternion): void {
    const [material, color] = typeof finish === 'string' ? [this.resources.plain, lin(finish)] : [finish, WHITE]
    const B = this.buffers.get(material) ?? new Buf('t')
    this.buffers.set(material, B)
    if (q) shape.applyQuaternion(q)
    const { position: p, normal: n, uv } = shape.attributes
    for (let i = 0; i < p.count; i++) {
      const place: Vec3 = [p.getX(i) + x, p.getY(i) + y, p.getZ(i) + z]
      B.v(place, [n.getX(i), n.getY(i), n.getZ(i)], color, null, uv?.getX(i), uv?.getY(i))
    }
  }

  box(at: Vec3, size: Vec3, finish: Finish, q?: Quaternion): void {
    this.append(cubeGeometry(...size), at, finish, q)
  }

  round(at: Vec3, size: Vec3, r: number, finish: Finish, q?: Quaternion): void {
    this.append(paddedBoxGeometry(...size, r), at, finish, q)
  }

  cylinder(at: Vec3, r: number, length: number, sides: number, finish: Finish, q?: Quaternion): void {
    this.append(wheelGeometry(r, length, sides), at, finish, q)
  }

  rod(a: Vec3, b: Vec3, r: number, finish: Finish): void {
    this.cylinder(mixc(a, b, 0.5), r, between(a, b), 8, finish, towards(a, b))
  }

  fairing(finish: Finish, ...sections: Section[]): void {
    this.append(fairingGeometry(sections), ORIGIN, finish)
  }

  finish(): void {
    for (const [material, B] of this.buffers) this.root.add(new Mesh(this.resources.keep(B.geom()!), material))
  }
}

/** Fills `root` with what `model` puts into a batch. */
export function modelBatch(resources: Resources, root: Object3D, model: (batch: ModelBatch) => void): void {
  const batch = new ModelBatch(resources, root)
  model(batch)
  batch.finish()
}

/** An upright picture that faces +z. */
export const panelGeometry = (w: number, h: number): BufferGeometry =>
  drawn(B => {
    const at = (x: number, y: number): Vec3 => [(x * w) / 2, (y * h) / 2, 0]
    B.quad(at(-1, -1), at(1, -1), at(1, 1), at(-1, 1), null, WHITE, null, [0, 0, 1, 0, 1, 1, 0, 1])
  }, 't')
