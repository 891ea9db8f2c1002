/*
 * Hands on the pool of taxi lines as one default object.
 */
import { MSGS } from './taxi-lines'

export default { MSGS }
