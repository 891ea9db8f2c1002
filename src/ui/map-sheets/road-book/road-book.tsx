/*
 * Picks the page for an open road book: the snapshot's taxi flag decides between places to collect
 * and a trip.
 */
import type { Act } from '../../kit/actions'
import type { RoadbookSnapshot } from './controller'
import { PlaceBookView } from './place-book-view'
import { TripBookView } from './trip-book-view'

export const RoadbookView = ({ snapshot, onAction }: { snapshot: RoadbookSnapshot; onAction: Act }) =>
  snapshot.taxi ? <PlaceBookView book={snapshot} act={onAction} /> : <TripBookView snapshot={snapshot} act={onAction} />
