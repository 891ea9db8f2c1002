// What falls between the windscreen and the street: streaks of rain and flakes of snow. They fan out from the horizon as
// the car drives into them.
import type { Context } from './paint'
import { falling, type Pane, type Weather } from './pane'

/**
 * Expected to give 0 up to 1, as Math.random does; the ranges below are worked out from that.
 */
type Random = () => number

/** px: the height of the screen that speeds are given for */
const SCREEN = 736

interface Streak {
  x: number
  y: number
  /** near ones are faster and longer, 0.35 to 1 */
  k: number
  /**
   * px per second, already scaled to the screen; draw needs them for the slant and length of the
   * streak.
   */
  vx: number
  vy: number
}

export function createStreaks(random: Random) {
  const streaks: Streak[] = []

  /** @param isFresh anywhere on the glass; else it comes in from above */
  function put(streak: Streak, { W, roof, dash, hz }: Pane, { kmh, storm }: Weather, isFresh: boolean): void {
    // The chance to start near the horizon grows with speed: none at a standstill, 0.375 at 30
    // km/h, 0.75 from 60 km/h on.
    if (random() < 0.75 * Math.min(1, kmh / 60)) {
      const angle = 2 * Math.PI * random()
      const r = 8 + 80 * random()
      streak.x = W / 2 + 1.8 * r * Math.cos(angle)
      streak.y = hz + 0.7 * r * Math.sin(angle) - 10
    } else {
      const height = dash - roof
      streak.x = random() * (1.1 * W + 0.3 * storm * height) - 0.05 * W
      // A replacement starts at most 60 px above the roof, inside the 80 px that tick tolerates
      // there.
      streak.y = roof + random() * (isFresh ? height : -60)
    }
    streak.k = 0.35 + 0.65 * random()
  }

  return {
    streaks,
    tick(pane: Pane, weather: Weather, dt: number): void {
      const { W, H, roof, dash, hz } = pane
      const { storm, kmh, fx, lite } = weather
      const full = (lite ? 45 : 80) * falling(weather, weather.rain) * (1 + 0.5 * storm)
      const wanted = fx ? Math.round(full) : 0
      // Surplus streaks go at once when the rain eases. Without effects the wanted number is 0,
      // which empties the list.
      streaks.length = Math.min(streaks.length, wanted)
      while (streaks.length < wanted) {
        const streak = { x: 0, y: 0, k: 0, vx: 0, vy: 0 }
        put(streak, pane, weather, true)
        streaks.push(streak)
      }
      const scale = H / SCREEN
      // Outward speed per px of distance: 72 km/h is 20 m/s and gives 1.4, so a streak with k = 1
      // that is 100 px right of the centre gains 140 px/s.
      const fan = (kmh / 3.6) * 0.07
      for (const streak of streaks) {
        const { k } = streak
        streak.vx = -(40 + 260 * storm) * k * scale + (streak.x - W / 2) * fan * k
        streak.vy = (620 + 520 * k) * (1 + 0.2 * storm) * scale + (streak.y - hz) * fan * k
        streak.x += streak.vx * dt
        streak.y += streak.vy * dt
        const isGone = streak.y > dash + 10 || streak.x < -30 || streak.x > W + 30 || streak.y < roof - 80
        if (isGone) put(streak, pane, weather, false)
      }
    },
    /** All in one stroke. */
    draw(g: Context, { storm, night }: Weather): void {
      if (!streaks.length) return
      // Seconds of travel that the tail shows: at 1140 px/s without a storm it is about 25 px
      // high.
      const length = 0.022 * (1 + 0.4 * storm)
      g.strokeStyle = night > 0.5 ? 'rgb(175 190 210 / .3)' : 'rgb(225 232 242 / .42)'
      g.lineWidth = 1.2
      g.lineCap = 'butt'
      g.beginPath()
      for (const { x, y, vx, vy } of streaks) {
        g.moveTo(x - vx * length, y - vy * length)
        g.lineTo(x, y)
      }
      g.stroke()
    },
  }
}

interface Flake {
  x: number
  y: number
  /** nearness, 0.2 to 1 */
  k: number
  /** rad, of its sway */
  phase: number
}

export function createFlakes(random: Random) {
  const flakes: Flake[] = []
  /** s */
  let time = 0
  const nearness = () => 0.2 + 0.8 * random()

  return {
    flakes,
    reset(): void {
      // Sets both to 0; emptying the array in place keeps the exposed list the same object.
      flakes.length = time = 0
    },
    tick({ W, H, roof, dash, hz }: Pane, weather: Weather, dt: number): void {
      const { kmh, fx, lite } = weather
      time += dt
      const wanted = fx ? Math.round(falling(weather, weather.snow) * (lite ? 45 : 110)) : 0
      flakes.length = Math.min(flakes.length, wanted)
      while (flakes.length < wanted) {
        const [x, y] = [random() * W, roof + random() * (dash - roof)]
        flakes.push({ x, y, k: nearness(), phase: 2 * Math.PI * random() })
      }
      for (const flake of flakes) {
        // At 100 km/h a flake with k = 1 moves away from the horizon's centre by its own distance
        // each second.
        const push = (kmh / 100) * flake.k
        flake.x += ((flake.x - W / 2) * push + 18 * Math.sin(0.6 * time + flake.phase)) * dt
        // Above the horizon the second term points upwards and can outweigh the fall, so flakes
        // may also leave past the roof.
        flake.y += (((22 + 48 * flake.k) * H) / SCREEN + (flake.y - hz) * push) * dt
        if (flake.y <= dash && flake.x >= -8 && flake.x <= W + 8 && flake.y >= roof - 10) continue
        flake.x = random() * W
        // Flakes return above the horizon; the minimum of 1 keeps the range positive if the
        // horizon is not below the roof.
        flake.y = roof + random() * Math.max(1, hz - roof)
        flake.k = nearness()
      }
    },
    /** All in one fill. */
    draw(g: Context, { W, roof, dash }: Pane, night: number): void {
      if (!flakes.length) return
      const size = Math.min(1.2, W / 390)
      g.save()
      g.beginPath()
      g.rect(0, roof, W, dash - roof)
      g.clip()
      g.fillStyle = night > 0.5 ? 'rgb(210 226 242 / .72)' : 'rgb(248 251 255 / .88)'
      // Starts afresh, or the clipping rectangle would still be in the path and be filled with the
      // flakes.
      g.beginPath()
      for (const { x, y, k } of flakes) {
        const r = (0.7 + 2.1 * k) * size
        // Moves to where the arc begins; otherwise a line would join each flake to the one before.
        g.moveTo(x + r, y)
        g.arc(x, y, r, 0, 2 * Math.PI)
      }
      g.fill()
      g.restore()
    },
  }
}
