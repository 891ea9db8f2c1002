// What the phone shows of careers that come on demand, beside their cards: each brings its own.
import type { ComponentType } from 'preact'
import type { BusStopPanelProps } from './bus/bus-stop-panel'
import type { OnePassTask } from './models/bus-card'

interface CareerParts {
  /** lies over the street while the doors of a bus are open */
  StopPanel?: ComponentType<BusStopPanelProps>
  /** the excellent stops of a bus line, below the card */
  OnePass?: ComponentType<{ task: OnePassTask }>
}

export const careerParts: CareerParts = {}
