/*
 * Joins the painting's picture with the box and size it covers.
 */
import src from '../../../assets/map/road-book.webp?inline'
import { ROAD_BOOK } from './road-book-box'

export default { ...ROAD_BOOK, src }
