/*
 * Draws goods being moved between a warehouse and a truck, from positions that loadingScene works
 * out for the given work. Those positions count in units of a box 13 wide and 5 high and become
 * percentages, so the picture scales with its container. Vehicles, pallets and goods are cut from
 * one shared sheet through the viewBox of an SVG.
 */
import './loading-scene.css'
import { CELLS, type CellName, type LoadingWork, loadingScene, SHEET } from '../models/loading-scene'

/** Units of the scene as shares of its box. */
const across = (x: number): string => `${((x / 13) * 100).toFixed(2)}%`
/**
 * Also used for heights: 2.5 gives 50.00%.
 */
const up = (y: number): string => `${((y / 5) * 100).toFixed(2)}%`

/** A cell of the sheet, standing on the lower edge of its box. */
const Cell = ({ name, ...place }: { name: CellName; class?: string; style?: Record<string, string> }) => (
  <svg {...place} viewBox={CELLS[name].join(' ')} preserveAspectRatio="xMidYMax meet" aria-hidden="true">
    <image href={SHEET.src} width={SHEET.width} height={SHEET.height} />
  </svg>
)

/** Loading and unloading as one sees it from the side. */
export function FreightLoadScene(work: LoadingWork) {
  // A fork at 0.4 is drawn at 0.5, thus 10.00% up. Units stack at 8, 36 and 64%, and the slice
  // stops at three.
  const { truck, forklift, fork, pallets, cargo, units, done } = loadingScene(work)
  return (
    <div class={`freight-loading-scene v-${work.vehicle ?? 'freight_box'}`} aria-hidden="true">
      <div class="warehouse">
        <i />
      </div>
      <Cell name="forklift" class="forklift" style={{ left: across(forklift) }} />
      {fork > 0.05 && <i class="fork" style={{ left: across(forklift), bottom: up(fork + 0.1) }} />}
      {pallets.map(({ x, y, shown }, i) => (
        <div key={PALLETS[i]} class="pallet" style={{ left: across(x), bottom: up(y), opacity: shown ? 1 : 0 }}>
          <Cell name="pallet" />
          {UNITS.slice(0, units).map(n => (
            <Cell key={n} name={cargo} class="unit" style={{ bottom: `${8 + 28 * (n - 1)}%` }} />
          ))}
        </div>
      ))}
      <Cell
        name={truck.cell}
        class="truck"
        style={{ left: across(truck.left), width: across(truck.width), height: up(truck.height) }}
      />
      {done && <b class="done">✓ {work.loading ? '装好了' : '卸完了'}</b>}
    </div>
  )
}

/**
 * Keys by position, so a pallet keeps its element while it moves.
 */
const PALLETS = ['first', 'second', 'third']
const UNITS = [1, 2, 3]
