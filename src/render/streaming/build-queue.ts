// Scenery is built in small steps, the nearest first, so that no frame waits for it.
import type { Intersection } from '../../world/junction'
import type { World } from '../../world/world'
import type { Layout, RoadState, TerrainStamp } from './road-state'
import type { SceneryGroup } from './scenery-group'

/** ms of building a frame, and of that for work that has time */
const FRAME_MS = 3
const CALM_MS = 1

/** Reads the clock as it was when the page began: a test's clock that only moves with frames would lift every limit. */
export const realNow = performance.now.bind(performance)

/** Gets its job, and may insert further steps right behind itself. */
export interface BuildStep {
  (job: BuildJob): void
  /** expected duration; without one it counts as an average step */
  ms?: number
}

export interface BuildJob {
  key: string
  /** done ones are gone: they would keep their buffers alive */
  steps: (BuildStep | null)[]
  /** the next step */
  i: number
  /** m from the camera; the nearest is built first */
  d: number
  /** wanted in this frame */
  seen: boolean
  /** has time: only a little of each frame is spent on it */
  pre: boolean
  /** finished groups that nobody took yet */
  gs: SceneryGroup[]
  /** what comes out: one group, or a junction first simply and then in full */
  g?: SceneryGroup
  simple?: SceneryGroup
  full?: SceneryGroup

  /** of a stretch of road: its index, and the road that it is built from */
  ci?: number
  roadState?: RoadState
  layout?: Layout
  /** of junctions and forks: the roads that their ground makes way for */
  terrain?: TerrainStamp

  /** of work for a turn that may come: the road behind it, and the chunk it will be */
  pw?: World
  pci?: number
  /** this work is the junction itself, as it will be after the turn */
  turnInter?: Intersection
}

export const hasG = (job: BuildJob): boolean => !!job.g
export const hasSimple = (job: BuildJob): boolean => !!job.simple
export const hasFull = (job: BuildJob): boolean => !!job.full

/** Puts steps right behind the one that runs. */
export function insertSteps(job: BuildJob, steps: BuildStep[]): void {
  job.steps.splice(job.i, 0, ...steps)
}

/** A step that comes again until `isDone`, which does a part of some work. */
export function repeated(isDone: () => boolean): BuildStep {
  const step: BuildStep = job => {
    if (!isDone()) insertSteps(job, [step])
  }
  return step
}

export class BuildQueue {
  readonly jobs = new Map<string, BuildJob>()
  /** ms spent in this frame */
  spent = 0
  /** there was nothing left to build */
  idle = false
  /** ms of an average step */
  private average = 0.5
  /** keys of the jobs that have thrown */
  private readonly failed = new Set<string>()

  constructor(
    private readonly dispose: (group: SceneryGroup) => void,
    private readonly now: () => number = realNow,
  ) {}

  add(key: string, steps: BuildStep[], more?: Partial<BuildJob>): BuildJob {
    const job: BuildJob = { key, steps, i: 0, d: 0, seen: true, pre: false, gs: [], ...more }
    this.jobs.set(key, job)
    return job
  }

  private step(job: BuildJob): void {
    const start = this.now()
    // First the index: what the step inserts belongs behind it.
    const at = job.i++
    const step = job.steps[at]!
    job.steps[at] = null
    try {
      step(job)
    } catch (error) {
      // Half a job leaves a hole in the street: whoever still wants it begins anew, once.
      if (!this.failed.has(job.key)) this.drop(job.key)
      this.failed.add(job.key)
      throw error
    }
    const ms = this.now() - start
    this.spent += ms
    this.average += (ms - this.average) * 0.1
  }

  /** Builds on, whatever it costs, until the job has what is needed. */
  until(job: BuildJob, isEnough: (job: BuildJob) => boolean): void {
    while (!isEnough(job) && job.i < job.steps.length) this.step(job)
  }

  /** Spends what is left of the frame. Its first step always runs. */
  run(): void {
    const waiting = [...this.jobs.values()].filter(job => job.i < job.steps.length).sort((a, b) => a.d - b.d)
    this.idle = !waiting.length
    for (const job of waiting) {
      while (job.i < job.steps.length) {
        const ms = job.steps[job.i]!.ms ?? this.average
        if (this.spent > 0 && this.spent + ms > (job.pre ? CALM_MS : FRAME_MS)) {
          if (job.pre) break
          return
        }
        this.step(job)
      }
    }
  }

  /** Finishes everything. */
  buildAll(): void {
    for (const job of this.jobs.values()) this.until(job, () => false)
  }

  /** The group is somebody else's now. */
  take(job: BuildJob, group: SceneryGroup): SceneryGroup {
    job.gs = job.gs.filter(other => other !== group)
    return group
  }

  /** Prepared work becomes ordinary work. */
  rename(job: BuildJob, key: string): void {
    this.jobs.delete(job.key)
    job.key = key
    this.jobs.set(key, job)
  }

  drop(key: string): void {
    const job = this.jobs.get(key)
    if (!job) return
    for (const group of job.gs) this.dispose(group)
    this.jobs.delete(key)
  }
}
