import './phrase.css'
import { toChildArray } from 'preact'

/** A figure with its sign and its unit, and the word that says it is rounded; and the end of a clause. */
const WHOLE =
  /((?:约 ?)?[+\-×★]?¥?\d+(?:[.:/]\d+)*(?: ?(?:km\/h|km|kg|公里|分钟|小时|号楼|[米倍次人单层室%]))?[，。；]?|\p{Script=Han}[，。；？！》）])/u

/** Behind each of them a line may break: Safari has to be told. */
const CLAUSES = /[^，。；]*[，。；]+[」』”）]*|[^，。；]+$/g

type Piece = string | number | false | null | undefined

/** A text that breaks between its words, and never inside an amount, or before a comma or a dot between two parts. */
export function Phrase({ children }: { children: Piece | Piece[] }) {
  const text = toChildArray(children).join('').replace(/ · /g, '\u00a0· ')
  return (
    <span class="phrase">
      {text
        .match(CLAUSES)
        ?.map((clause, i) => [
          i > 0 && <wbr />,
          ...clause.split(WHOLE).map((piece, j) => (j % 2 ? <span key={j}>{piece}</span> : piece)),
        ])}
    </span>
  )
}
