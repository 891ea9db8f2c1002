import './phrase.css'
import { toChildArray } from 'preact'

/** A figure with its sign and its unit, and the word that says it is rounded. */
const FIGURE = /((?:约 ?)?[+\-×★]?¥?\d+(?:[.:/]\d+)*(?: ?(?:km\/h|km|kg|公里|分钟|小时|[米倍次人单%]))?)/

type Piece = string | number | false | null | undefined

/** A text that breaks between its words, and never inside an amount. */
export const Phrase = ({ children }: { children: Piece | Piece[] }) => (
  <span class="phrase">
    {toChildArray(children)
      .join('')
      .split(FIGURE)
      .map((piece, i) => (i % 2 ? <span key={i}>{piece}</span> : piece))}
  </span>
)
