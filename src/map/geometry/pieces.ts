// Every road of the map is a list of straights and arcs. Metres, x to the east and y to the north; headings are radians from
// north, clockwise, and so a turn to the right is positive.

export type MapPoint = readonly [x: number, y: number]
export type MapLine = readonly MapPoint[]
export type MapPose = readonly [x: number, y: number, heading: number]
/** A point, or whatever begins like one. */
export type Located = readonly [x: number, y: number, ...rest: unknown[]]

export type Piece = Readonly<{ t: 'line'; len: number } | { t: 'arc'; r: number; ang: number }>
export type Pieces = readonly Piece[]

export const line = (len: number): Piece => ({ t: 'line', len })
export const arc = (r: number, ang: number): Piece => ({ t: 'arc', r, ang })

export const fwd = (heading: number): MapPoint => [Math.sin(heading), Math.cos(heading)]
export const right = (heading: number): MapPoint => [Math.cos(heading), -Math.sin(heading)]

/** The angle in [0, 2π). */
export function wrap(angle: number): number {
  const rest = angle % (2 * Math.PI)
  return rest < 0 ? rest + 2 * Math.PI : rest
}

export const bearing = (from: Located, to: Located): number => Math.atan2(to[0] - from[0], to[1] - from[1])
export const distance = (from: Located, to: Located): number => Math.hypot(to[0] - from[0], to[1] - from[1])
export const turnOf = (from: number, to: number): number => Math.atan2(Math.sin(to - from), Math.cos(to - from))

export const ahead = ([x, y, h]: MapPose, metres: number): MapPose => [
  x + metres * Math.sin(h),
  y + metres * Math.cos(h),
  h,
]
/** To the right; to the left when negative. */
export const beside = ([x, y, h]: MapPose, metres: number): MapPose => [
  x + metres * Math.cos(h),
  y - metres * Math.sin(h),
  h,
]
export const turnedRound = ([x, y, h]: MapPose): MapPose => [x, y, wrap(h + Math.PI)]

export const pieceLength = (piece: Piece): number => (piece.t === 'line' ? piece.len : piece.r * Math.abs(piece.ang))
export const lengthOf = (pieces: Pieces): number => pieces.reduce((sum, piece) => sum + pieceLength(piece), 0)

/** To the end of a piece, or only so many metres along it. */
function step(pose: MapPose, piece: Piece, metres?: number): MapPose {
  if (piece.t === 'line') return ahead(pose, metres ?? piece.len)
  const sense = piece.ang < 0 ? -1 : 1
  const radius = sense * piece.r
  const h = pose[2]
  const turned = h + (metres === undefined ? piece.ang : metres / radius)
  return [
    pose[0] + radius * Math.cos(h) - radius * Math.cos(turned),
    pose[1] - radius * Math.sin(h) + radius * Math.sin(turned),
    turned,
  ]
}

/** The pose at the end of the pieces, or `upTo` metres along them. */
export function walk(start: MapPose, pieces: Pieces, upTo?: number): MapPose {
  let pose = start
  let walked = 0
  for (const piece of pieces) {
    const length = pieceLength(piece)
    if (upTo !== undefined && walked + length >= upTo) return step(pose, piece, upTo - walked)
    pose = step(pose, piece)
    walked += length
  }
  return pose
}

/** The pose so many metres along a road. */
export type Track = (metres: number) => MapPose

/** Answers exactly as `walk` does, but walks the road only once. */
export function track(start: MapPose, pieces: Pieces): Track {
  const poses = [start]
  const starts = [0]
  pieces.forEach((piece, i) => {
    poses.push(step(poses[i], piece))
    starts.push(starts[i] + pieceLength(piece))
  })
  return metres => {
    let low = 0
    let high = pieces.length
    while (low < high) {
      const middle = (low + high) >> 1
      if (starts[middle + 1] >= metres) high = middle
      else low = middle + 1
    }
    return low < pieces.length ? step(poses[low], pieces[low], metres - starts[low]) : poses[low]
  }
}

export type Sample = readonly [x: number, y: number, metres: number]

/** A point every `spacing` metres, and one at the very end. */
export function samples(road: Track, length: number, spacing: number): Sample[] {
  const found: Sample[] = []
  for (let next = 0; next < length + spacing - 0.01; next += spacing) {
    const metres = next + 0.01 >= length ? length : next
    const pose = road(metres)
    found.push([pose[0], pose[1], metres])
  }
  return found
}

/** rad that the heading changes between two lengths along the pieces. */
export function turnBetween(pieces: Pieces, from: number, to: number): number {
  let turn = 0
  let walked = 0
  for (const piece of pieces) {
    if (walked >= to) break
    const end = walked + pieceLength(piece)
    const overlap = Math.min(to, end) - Math.max(from, walked)
    if (piece.t === 'arc' && overlap > 0) turn += (Math.sign(piece.ang) * overlap) / piece.r
    walked = end
  }
  return turn
}

/** With straights that follow each other made one. */
export function tidy(pieces: Pieces): Piece[] {
  const merged: Piece[] = []
  for (const piece of pieces) {
    const last = merged.at(-1)
    if (piece.t === 'line' && last?.t === 'line') merged[merged.length - 1] = line(last.len + piece.len)
    else merged.push(piece)
  }
  return merged
}

export const reverse = (pieces: Pieces): Piece[] =>
  pieces.map(piece => (piece.t === 'arc' ? arc(piece.r, -piece.ang) : piece)).reverse()

/** The line that runs so many metres to the right. */
export const offset = (pieces: Pieces, metres: number): Piece[] =>
  pieces.map(piece => (piece.t === 'arc' ? arc(piece.r + (piece.ang > 0 ? -metres : metres), piece.ang) : piece))
